namespace Movaria.Rendering.Meshes;

/// <summary>Steps that thin a mesh, by what they cost. A heap like that of the library, in lent memory.</summary>
/// <param name="capacity">How many there are at first; it grows.</param>
public sealed class CheapestFirst(Scratch scratch, int capacity)
{
    /// <param name="Stamp">Tells whether its surroundings have changed meanwhile.</param>
    public readonly record struct Step(float Cost, int From, int To, int Stamp);

    /// <summary>Each step has so many below it, none of them cheaper.</summary>
    private const int Branches = 4;

    private Step[] _steps = scratch.Take<Step>(Math.Max(capacity, 64));
    private int _count;

    public void Add(Step step)
    {
        if (_count == _steps.Length)
        {
            var larger = scratch.Take<Step>(_count * 2);
            _steps.CopyTo(larger, 0);
            _steps = larger;
        }

        var at = _count++;
        for (int above; at > 0 && step.Cost < _steps[above = (at - 1) / Branches].Cost; at = above)
            _steps[at] = _steps[above];
        _steps[at] = step;
    }

    public bool TryPeek(out Step cheapest)
    {
        cheapest = _count > 0 ? _steps[0] : default;
        return _count > 0;
    }

    public bool TryTake(out Step cheapest)
    {
        if (!TryPeek(out cheapest))
            return false;

        // The last one goes down from the top, past all that are cheaper.
        var last = _steps[--_count];
        var at = 0;
        for (int first; (first = at * Branches + 1) < _count; )
        {
            var least = first;
            for (var below = first + 1; below < Math.Min(first + Branches, _count); below++)
                if (_steps[below].Cost < _steps[least].Cost)
                    least = below;
            if (last.Cost <= _steps[least].Cost)
                break;
            _steps[at] = _steps[least];
            at = least;
        }

        _steps[at] = last;
        return true;
    }
}
