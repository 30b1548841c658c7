using Movaria.Rendering.Scene;

namespace Movaria.Engine.Picture;

/// <summary>Looks at the world from its object, along Z. Of the active ones, that of the highest priority is seen.</summary>
public sealed class Viewpoint : Component
{
    [Inject]
    private PictureModule _picture;

    public int Priority { get; set; }

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView { get; set; } = 55;

    public float Near { get; set; } = 0.15f;

    public float Far { get; set; } = 4000;

    public Camera Camera =>
        new(Transform.Position, Transform.Forward)
        {
            Up = Transform.Up,
            FieldOfView = FieldOfView,
            Near = Near,
            Far = Far,
        };

    protected override void OnEnabled() => _picture.Viewpoints.Add(this);

    protected override void OnDisabled() => _picture.Viewpoints.Remove(this);
}
