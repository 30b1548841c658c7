using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Navigation.Guidance;

/// <summary>One of the <see cref="GlowShapes"/> on the road. It comes up softly, and breathes.</summary>
public sealed class GlowMark : Component
{
    private const float FadeSeconds = 0.6f;

    [Inject]
    private Renderer _renderer;
    private MeshView _view = null!;
    private float _strength;

    public required MeshData Shape { get; init; }

    /// <summary>Switch it off to let it fade away.</summary>
    public bool IsLit { get; set; } = true;

    protected override void OnCreated()
    {
        GlowShapes.Define(_renderer);
        _view = Object.Add(new MeshView { Mesh = Shape });
    }

    protected override void OnFrame()
    {
        _strength = Math.Clamp(_strength + (IsLit ? Time.Delta : -Time.Delta) / FadeSeconds, 0, 1);
        _view.Drawn.CastsShadow = false;
        float glow = _strength * (0.88f + 0.12f * (float)Math.Sin(Time.Now * 3));
        // From close by the beacon would only be a veil over the car.
        float distance = Vector3.Distance(LevelManager.Instance.CarPosition, Transform.Position);
        _view.Drawn.Fade(GlowShapes.Slot, glow);
        _view.Drawn.Fade(GlowShapes.BeaconSlot, glow * Math.Clamp((distance - 4) / 20, 0, 1));
    }
}
