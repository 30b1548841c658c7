using Movaria.Game.City.Traffic;
using Movaria.Rendering.Scene;
using Movaria.Traffic;
using Movaria.Traffic.Trams;

namespace Movaria.Game.City.Rails;

/// <summary>One car of a tram: it pushes aside what is in its way, and nothing pushes it.</summary>
public sealed class TramBody : Body, IStreetBody
{
    public required Vehicle Vehicle { get; init; }

    /// <summary>Counted from the front.</summary>
    public required int Number { get; init; }

    public required DrawnObject Shown { get; init; }

    public bool IsWreck => Vehicle.Tram!.State == Tram.TramState.Idle;
}
