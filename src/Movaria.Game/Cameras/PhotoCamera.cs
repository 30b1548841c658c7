using Movaria.Rendering;
using Movaria.Rendering.Post;
using Movaria.Rendering.Scene;
using SkiaSharp;

namespace Movaria.Game.Cameras;

/// <param name="FieldOfView">In degrees.</param>
/// <param name="Taken">Gets the picture, and owns it.</param>
public sealed record PhotoRequest(Vector3 CameraPosition, Quaternion CameraRotation, float FieldOfView, int Pixels, Action<SKImage> Taken);

/// <summary>Takes square photographs of the world in the order of the requests, one at the end of each frame.</summary>
public sealed class PhotoCamera : Component
{
    [Inject]
    private Renderer _renderer;

    private readonly Queue<PhotoRequest> _requests = [];

    public void RequestPhoto(PhotoRequest request) => _requests.Enqueue(request);

    protected override void OnLateFrame()
    {
        if (!_requests.TryDequeue(out var request))
            return;

        var camera = new Camera(request.CameraPosition, Vector3.Transform(Vector3.UnitZ, request.CameraRotation))
        {
            Up = Vector3.Transform(Vector3.UnitY, request.CameraRotation),
            FieldOfView = request.FieldOfView,
        };
        // Without a GPU the full look would stop the game for seconds.
        using var view = _renderer.CreateView(request.Pixels, request.Pixels, _renderer.Options.IsPlain ? ViewKind.Plain : ViewKind.Full);
        _renderer.Render(camera, view);
        var format = new SKImageInfo(request.Pixels, request.Pixels, SKColorType.Rgba8888, SKAlphaType.Opaque);
        request.Taken(SKImage.FromPixelCopy(format, _renderer.ReadPicture(view)));
    }
}
