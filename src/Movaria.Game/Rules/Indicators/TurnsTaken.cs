using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Roads.Network;

namespace Movaria.Game.Rules.Indicators;

/// <summary>Tells the driver of each turn at a junction that lies behind him, so that its signal ends, however gentle it was.</summary>
internal sealed class TurnsTaken : Component
{
    private const float Reach = 2.5f;

    private VehicleController _car = null!;
    private Lane? _lane;

    protected override void OnCreated() => _car = Object.GetRequired<VehicleController>();

    protected override void OnFrame()
    {
        if (LaneFacts.LaneFollowedBy(_car.Transform, Reach) is not { Lane: not TurnLane and var lane } || lane == _lane)
            return;

        // Off a motorway the signal stays on all along the ramp, and onto one until the car is in a lane of others.
        if (TurnBetween(_lane, lane) is { } turn && (!turn.IsOnMotorway || turn is { JoinsMotorway: true, To.Previous.Count: > 1 }))
            LevelManager.Instance.Driver.Alive?.OnTurned(turn.Signal);
        _lane = lane;
    }

    /// <summary>Not everybody comes out in the lane that the turn leads to.</summary>
    private static TurnLane? TurnBetween(Lane? from, Lane to)
    {
        foreach (var turn in from?.End?.Turns ?? [])
        {
            if (turn.From.Road == from!.Road && turn.To.Road == to.Road && turn.To.Start == to.Start)
                return turn;
        }

        return null;
    }
}

internal sealed class TurnsTakenFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role == CarRole.Player)
            car.Add(new TurnsTaken());
    }
}
