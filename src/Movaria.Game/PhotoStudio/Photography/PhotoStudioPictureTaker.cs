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

    /// <summary>The share of the photograph that is done, from 0 to 1, while one is being taken. Nobody may change anything then.</summary>
    public float? Progress { get; private set; }

    /// <summary>A picture has been taken. The one before is disposed right after this event, so nothing may go on showing it.</summary>
    public event Action? PictureTaken;

    /// <summary>Without a graphics card it takes some seconds, in which the world stands still and the interface goes on.</summary>
    public async Task TakePicture()
    {
        if (Progress is not null)
            return;

        AudioManager.InstanceOrNull?.Play(Shutter);
        var before = Picture;
        Picture = await CaptureRenderTexture(Width, Height);
        PictureTaken?.Invoke();
        before?.Dispose();
    }

    public async Task<SKImage> CaptureRenderTexture(int width, int height)
    {
        using var world = Time.Pause(UntilDestroyed);
        using var screen = _picture.Still.Take(UntilDestroyed);
        using var busy = GameHost.Current.Busy.Take(UntilDestroyed);
        var before = _renderer.Options;
        var best = new PictureOptions();
        Progress = 0;
        try
        {
            // What the player sees of it comes first.
            await Wait.NextFrame(UntilDestroyed);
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
            _picture.PlaceObjects();
            using var view = _renderer.CreateView(width, height);
            await Wait.Spread(Develop(view), UntilDestroyed);
            return SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque), _renderer.ReadPicture(view));
        }
        finally
        {
            (_renderer.Options, Progress) = (before, null);
        }
    }

    protected override void OnDestroyed() => Picture?.Dispose();

    private IEnumerable<float> Develop(CameraView view)
    {
        var shot = Viewfinder.Shot;
        var camera = new Rendering.Scene.Camera(shot.Position, Vector3.Transform(Vector3.UnitZ, shot.Orientation))
        {
            Up = Vector3.Transform(Vector3.UnitY, shot.Orientation),
            FieldOfView = shot.FieldOfView,
            Near = shot.Near,
        };
        foreach (float share in _renderer.RenderInStrips(camera, view))
        {
            Progress = share;
            yield return share;
        }
    }
}
