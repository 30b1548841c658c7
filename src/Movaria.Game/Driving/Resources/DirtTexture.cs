using Movaria.Rendering.Gl;

namespace Movaria.Game.Driving.Resources;

/// <summary>
/// Shows on a mesh how worn something is: nothing at first, then one of three pictures. No car has it yet: it is for whoever
/// builds a part that wears.
/// </summary>
public sealed class DirtTexture : Component
{
    private bool _isWorn = true;

    /// <summary>For what is below three quarters, a half and a quarter.</summary>
    public required IReadOnlyList<GpuTexture> DamageTextures { get; init; }

    public GpuTexture? Picture { get; private set; }

    /// <param name="value">1 is new. While wear is switched off, the mesh keeps its look.</param>
    public void UpdateResourceValue(float value)
    {
        if (!_isWorn)
            return;

        Picture = value switch
        {
            >= 0.75f => null,
            >= 0.5f => DamageTextures[0],
            >= 0.25f => DamageTextures[1],
            _ => DamageTextures[2],
        };
        var drawn = Object.GetRequired<MeshView>().Drawn;
        drawn.SetTexture(drawn.Model.Slots[0], Picture);
    }

    public void ToggleDebugEnabled() => _isWorn = !_isWorn;

    protected override void OnStarted() => UpdateResourceValue(1);
}
