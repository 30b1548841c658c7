using Movaria.Game.Audio;
using Movaria.Rendering;
using Movaria.Rendering.Post;
using SkiaSharp;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>Takes the photograph: what the viewfinder frames, without the interface and at the best quality, whatever the game is set to.</summary>
public sealed class PhotoStudioPictureTaker : Component
{
    private const int Width = 1920,
        Height = 1080;

    private static readonly AudioElement Shutter = new(AudioCategoryID.UI, "interface/camera-shutter");

    [Inject]
    private Renderer _renderer;

    [Inject]
    private PictureModule _picture;

    public required Viewfinder Viewfinder { get; init; }

    /// <summary>The last one taken. It stays until the next is taken or the studio is left.</summary>
    public SKImage? Picture { get; private set; }

    /// <summary>Whoever shows the one before must let go of it now.</summary>
    public event Action? PictureTaken;

    public void TakePicture()
    {
        AudioManager.InstanceOrNull?.Play(Shutter);
        var before = Picture;
        Picture = CaptureRenderTexture();
        PictureTaken?.Invoke();
        before?.Dispose();
    }

    public SKImage CaptureRenderTexture()
    {
        var shot = Viewfinder.Shot;
        var camera = new Rendering.Scene.Camera(shot.Position, Vector3.Transform(Vector3.UnitZ, shot.Orientation))
        {
            Up = Vector3.Transform(Vector3.UnitY, shot.Orientation),
            FieldOfView = shot.FieldOfView,
            Near = shot.Near,
        };
        var before = _renderer.Options;
        var best = new PictureOptions();
        _renderer.Options = _picture.Options with
        {
            Samples = best.Samples,
            ShadowMaps = best.ShadowMaps,
            Reflections = best.Reflections,
            DetailBias = best.DetailBias,
            IsPlain = best.IsPlain,
            Occlusion = best.Occlusion,
            Bloom = best.Bloom,
        };
        try
        {
            _picture.PlaceObjects();
            using var view = _renderer.CreateView(Width, Height);
            _renderer.Render(camera, view);
            return SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque), _renderer.ReadPicture(view));
        }
        finally
        {
            _renderer.Options = before;
        }
    }

    protected override void OnDestroyed() => Picture?.Dispose();
}
