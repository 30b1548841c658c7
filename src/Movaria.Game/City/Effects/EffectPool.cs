/*
 * Makes all its bursts and their shared model at creation, so that playing an effect adds nothing
 * to the renderer. A burst's Enabled flag is the only record of its use: Play takes the first
 * disabled one, and the burst frees itself when it ends.
 */
using Movaria.Rendering;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.City.Effects;

/// <summary>A fixed number of bursts of one look, made once. While all are in use, nothing more is shown.</summary>
public sealed class EffectPool : Component
{
    [Inject]
    private Renderer _renderer;
    private Burst[] _bursts = [];
    private Model _piece = null!;

    public required EffectLook Look { get; init; }

    public required int Size { get; init; }

    public int InUse => _bursts.Count(burst => burst.Enabled);

    /// <summary>
    /// With no free burst Find gives null and the call does nothing.
    /// </summary>
    public void Play(Vector3 place, Vector3 velocity) => Array.Find(_bursts, burst => !burst.Enabled)?.Play(place, velocity);

    protected override void OnCreated()
    {
        _piece = _renderer.AddModel(Look.Piece);
        _bursts = new Burst[Size];
        for (int i = 0; i < Size; i++)
            _bursts[i] = Object.AddChild("Effect").Add(new Burst(Look, _piece) { Enabled = false });
    }

    protected override void OnDestroyed()
    {
        // The pieces are drawn with the shared model, so they have to be removed before it.
        foreach (var burst in _bursts)
            burst.RemovePieces();
        _renderer.Remove(_piece);
    }
}
