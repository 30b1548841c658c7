using Movaria.Roads.Network;

namespace Movaria.Traffic.Rules;

/// <summary>The lanes ahead of a car with the distances to their starts, the present lane first.</summary>
internal ref struct PathAhead(Vehicle vehicle)
{
    private int _turn = -1;
    private bool _started;

    public Lane Lane { get; private set; } = vehicle.Lane;

    /// <summary>From the front bumper to the lane's start; negative for the present lane.</summary>
    public float Distance { get; private set; } = -vehicle.Along;

    public readonly PathAhead GetEnumerator() => this;

    public readonly PathAhead Current => this;

    public bool MoveNext()
    {
        if (!_started)
            return _started = true;
        var next =
            Lane is TurnLane turn ? turn.To
            : ++_turn < vehicle.Route.Count ? vehicle.Route[_turn]
            : null;
        if (next is null)
            return false;
        Distance += Lane.Length;
        Lane = next;
        return true;
    }
}
