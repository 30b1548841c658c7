using Movaria.Rendering;
using Movaria.Rendering.Lighting;

namespace Movaria.Engine.Picture;

/// <summary>Lights the world from its object while it is active; a spot light shines along Z.</summary>
public sealed class Lamp : Placed
{
    [Inject]
    private Renderer _renderer;

    public LocalLight Light { get; init; } = new();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _renderer.Add(Light);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _renderer.Remove(Light);
    }

    protected override void OnMoved() => (Light.Position, Light.Direction) = (Transform.Position, Transform.Forward);
}
