using Movaria.Game.Driving;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using Movaria.Rendering.Post;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Cameras.Mirrors;

/// <summary>
/// A small camera of the car that looks from its object into a texture: only while it is enabled, the view is
/// inside, and the driver has the glass in sight.
/// </summary>
public abstract class ManualCameraUpdate : Component
{
    private const float Far = 300,
        WidestLook = 0.5f;

    [Inject]
    private PictureModule _picture;

    [Inject]
    private Renderer _renderer;

    [Inject]
    private CameraData _data;
    private CameraView? _view;
    private long _lastFrameCount = -1;

    public required (int Width, int Height) Pixels { get; init; }

    /// <summary>Vertical, in degrees.</summary>
    public required float FieldOfView { get; init; }

    /// <summary>Where the picture is shown.</summary>
    public required Transform Glass { get; init; }

    public float Near { get; init; } = 0.1f;

    public int FramesBetweenUpdate { get; init; } = 1;

    /// <summary>Lets cameras take turns.</summary>
    public int FramesUpdateOffset { get; init; }

    public GpuTexture RenderTexture => View.Light;

    /// <summary>How many pictures it has taken.</summary>
    public int Pictures { get; private set; }

    protected bool IsInside => _data.CameraMode == CameraMode.Interior;

    protected virtual bool IsWanted => IsInside;

    private CameraView View => _view ??= CreateView();

    protected override void OnEnabled() => _picture.Drawing += Render;

    protected override void OnDisabled() => _picture.Drawing -= Render;

    private CameraView CreateView()
    {
        Log.Info($"Creating RenderTexture {Object.Name}_RenderTexture");
        var view = Own(_renderer.CreateView(Pixels.Width, Pixels.Height, ViewKind.Mirror));
        Log.Info($"RenderTexture {Object.Name}_RenderTexture created successfully.");
        return view;
    }

    private void Render()
    {
        if (!IsWanted || _picture.Current?.Transform is not { } eye)
            return;

        bool isInSight = Vector3.Dot(eye.Forward, Vector3.Normalize(Glass.Position - eye.Position)) > WidestLook,
            hasTurn = (Time.Frame + FramesUpdateOffset) % FramesBetweenUpdate == 0,
            isStale = Time.Frame - _lastFrameCount > FramesBetweenUpdate;
        if (!isInSight || !(hasTurn || isStale))
            return;

        var camera = new Camera(Transform.Position, Transform.Forward)
        {
            Up = Transform.Up,
            FieldOfView = FieldOfView,
            Near = Near,
            Far = Far,
        };
        _renderer.Render(camera, View);
        _lastFrameCount = Time.Frame;
        Pictures++;
    }
}
