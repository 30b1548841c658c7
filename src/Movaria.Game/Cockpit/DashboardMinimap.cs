using Movaria.Game.Navigation;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Cockpit;

/// <summary>The map on the head unit. It is painted a few times a second while it is enabled, and only if it has moved.</summary>
public sealed class DashboardMinimap : BaseMinimapDisplay
{
    private const int Width = 320,
        Height = 180;
    private const float MetresAcross = 330,
        Interval = 0.2f;

    [Inject]
    private Renderer _renderer;
    private PaintedTexture _picture = null!;
    private (Vector2 Centre, float Heading, int Version) _shown = (default, 0, -1);
    private bool _isSharp;
    private double _nextAt;

    public GpuTexture Texture => _picture.Texture;

    protected override void OnCreated() => _picture = Own(new PaintedTexture(_renderer, Width, Height));

    protected override void OnLateFrame()
    {
        if (Time.Now < _nextAt)
            return;

        _nextAt = Time.Now + Interval;
        // A car that comes with a restart is later than the map.
        Init();
        var centre = new Vector2(Transform.Position.X, Transform.Position.Z);
        float heading = Transform.Angles.Y;
        bool isSame = Vector2.Distance(centre, _shown.Centre) < 0.3f && MathF.Abs(Degrees.Between(heading, _shown.Heading)) < 0.3f;
        if (!IsInitialized || (isSame && Version == _shown.Version && _isSharp))
            return;

        _shown = (centre, heading, Version);
        _picture.Clear();
        _isSharp = Paint(
            _picture.Painter,
            new MapView(SKRect.Create(Width, Height), new SKPoint(Width / 2, Height * 0.72f), centre, Width / MetresAcross, heading),
            1.1f
        );
        _picture.Upload();
    }

    protected override void OnDestroyed() => Forget();
}
