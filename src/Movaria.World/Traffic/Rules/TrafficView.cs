using Movaria.Roads.Network;

namespace Movaria.Traffic.Rules;

/// <summary>What a driver can see. Read-only.</summary>
public sealed class TrafficView
{
    internal TrafficState State { get; }

    internal TrafficView(TrafficState state) => State = state;

    public RoadNetwork Network => State.Network;

    /// <summary>How far a driver must look to be able to stop in comfort.</summary>
    public static float SightOf(Vehicle vehicle) => 15 + vehicle.Speed * 1.5f + vehicle.Speed * vehicle.Speed / (2 * 1.6f);

    /// <summary>The lanes ahead with the distance to their starts, the present lane first.</summary>
    public static PathAhead AheadOf(Vehicle vehicle) => new(vehicle);

    /// <summary>The rear end of the nearest thing on a lane that isn't in its row of cars: an obstacle, or a car that is changing away.</summary>
    internal static bool FindIntruder(LaneTraffic lane, float beyond, Obstacle? ignored, out float rear, out float speed)
    {
        (rear, speed) = (float.MaxValue, 0);
        foreach (var leaving in lane.Leaving)
        {
            var along = lane.AlongOf(leaving);
            if (along > beyond && along - leaving.Length < rear)
                (rear, speed) = (along - leaving.Length, leaving.Speed);
        }
        foreach (var obstacle in lane.Obstacles)
            if (obstacle.Source != ignored && obstacle.Front > beyond && obstacle.Rear - RoomBehind(obstacle) < rear)
                (rear, speed) = (obstacle.Rear - RoomBehind(obstacle), obstacle.Speed);
        return rear < float.MaxValue;

        // Behind something that stands drivers keep enough room to steer around it.
        static float RoomBehind(LaneObstacle obstacle) => obstacle.Speed < 0.5f ? 3 : 0;
    }
}

/// <summary>Walks along a car's way without allocating.</summary>
public ref struct PathAhead(Vehicle vehicle)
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
