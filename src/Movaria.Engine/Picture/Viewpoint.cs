using Movaria.Engine.Window;
using Movaria.Rendering.Scene;

namespace Movaria.Engine.Picture;

/// <summary>Looks at the world from its object, along Z. Of the active ones, that of the highest priority is seen.</summary>
public sealed class Viewpoint : Component
{
    [Inject]
    private PictureModule _picture;

    [Inject]
    private Display _display;

    public int Priority { get; set; }

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 55;

    public float Near { get; set; } = 0.15f;

    public float Far { get; set; } = 4000;

    /// <inheritdoc cref="Camera.Subject"/>
    public Vector3? Subject { get; set; }

    public Camera Camera =>
        new(Transform.Position, Transform.Forward)
        {
            Up = Transform.Up,
            FieldOfView = FieldOfView,
            Near = Near,
            Far = Far,
            Subject = Subject,
        };

    private Vector2 Window => new(_display.Size.Width, _display.Size.Height);

    /// <summary>Pixels that a metre takes, one metre away.</summary>
    private float PixelsPerMetre => Window.Y / 2 / MathF.Tan(float.DegreesToRadians(FieldOfView / 2));

    /// <summary>The way from this eye through a pixel of the window, counted from its upper left corner.</summary>
    public Vector3 RayThrough(Vector2 pixel)
    {
        var aside = (pixel - Window / 2) / PixelsPerMetre;
        return Vector3.Normalize(Transform.Forward + Transform.Right * aside.X - Transform.Up * aside.Y);
    }

    /// <summary>The pixel in which a point of the world is seen, also beside the window. Null for what lies behind the eye.</summary>
    public Vector2? ToScreen(Vector3 point)
    {
        var way = point - Transform.Position;
        float depth = Vector3.Dot(way, Transform.Forward);
        if (depth < Near)
            return null;

        return Window / 2 + new Vector2(Vector3.Dot(way, Transform.Right), -Vector3.Dot(way, Transform.Up)) * (PixelsPerMetre / depth);
    }

    protected override void OnEnabled() => _picture.Viewpoints.Add(this);

    protected override void OnDisabled() => _picture.Viewpoints.Remove(this);
}
