using Movaria.Rendering;

namespace Movaria.Game.Cockpit;

/// <summary>Makes a mesh of the dashboard shine: as bright to the eye at noon as at dusk, and dimmed at night.</summary>
internal sealed class Backlight : Component
{
    [Inject]
    private Renderer _renderer;
    private MeshView _view = null!;
    private float _shown = -1;

    public string Slot { get; init; } = "Screen";

    public Vector3 Colour { get; init; } = Vector3.One;

    public static float Brightness(Renderer renderer) => float.Lerp(0.8f, 0.5f, renderer.Environment.Night) / renderer.Environment.SceneExposure;

    protected override void OnCreated() => _view = Object.GetRequired<MeshView>();

    protected override void OnEnabled() => _shown = -1;

    protected override void OnLateFrame()
    {
        if (_shown != Brightness(_renderer))
            _view.Drawn.Glow(Slot, Colour * (_shown = Brightness(_renderer)));
    }
}
