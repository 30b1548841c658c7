/*
 * Folds a list of blobs into one signed distance. At applies them in the order of the Add and
 * Carve calls, so a carving cuts only what was added before it. Both calls change the sculpture
 * and return it for chaining. Near builds a shorter list for a small region, which Surfacer then
 * samples block by block.
 */
using System.Runtime.CompilerServices;

namespace Movaria.People.Clay;

/// <summary>Blobs of clay, added or carved one after the other with soft transitions.</summary>
public sealed class Sculpture : Field
{
    private readonly record struct Step(Field Blob, float Soft, bool Carve);

    private readonly List<Step> _steps;

    public Sculpture() => _steps = [];

    private Sculpture(List<Step> steps) => _steps = steps;

    public Sculpture Add(Field blob, float soft)
    {
        _steps.Add(new Step(blob, soft, false));
        return this;
    }

    public Sculpture Carve(Field blob, float soft)
    {
        _steps.Add(new Step(blob, soft, true));
        return this;
    }

    /// <summary>Adds a blob on both sides of the body.</summary>
    public Sculpture AddPair(Func<float, Field> blob, float soft) => Add(blob(-1), soft).Add(blob(1), soft);

    public Sculpture CarvePair(Func<float, Field> blob, float soft) => Carve(blob(-1), soft).Carve(blob(1), soft);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public override float At(Vector3 p)
    {
        // Starts far outside, so the first added blob wins the minimum and a carving before it has
        // nothing to cut.
        var d = 1e3f;
        foreach (var step in _steps)
        {
            var blob = step.Blob.At(p);
            d = step.Carve ? Fillet.Cut(d, blob, step.Soft) : Fillet.Join(d, blob, step.Soft);
        }
        return d;
    }

    public override Field Near(Vector3 centre, float radius)
    {
        Span<float> values = stackalloc float[_steps.Count];
        var nearest = float.MaxValue;
        for (var i = 0; i < _steps.Count; i++)
        {
            values[i] = _steps[i].Blob.At(centre);
            if (!_steps[i].Carve)
                nearest = MathF.Min(nearest, values[i]);
        }
        // Distances of stretched blobs are estimates, hence the generous margin.
        var kept = new List<Step>();
        // With radius .1, softness .05 and the nearest added blob at .2, added blobs stay below
        // .55 and carvings below .35. The order has to survive, because At depends on it.
        for (var i = 0; i < _steps.Count; i++)
            if (values[i] < (_steps[i].Carve ? 0 : nearest) + radius * 3 + _steps[i].Soft)
                kept.Add(_steps[i] with { Blob = _steps[i].Blob.Near(centre, radius) });
        return new Sculpture(kept);
    }
}
