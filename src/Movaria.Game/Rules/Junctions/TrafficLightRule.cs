using Movaria.Game.Driving;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Tells a junction whether the driver may enter, by the colour of his light. Its object stands on the stop line.</summary>
[ExclusiveRule]
public sealed class TrafficLightRule(IntersectionRule intersection, Arm arm, SignalState signals) : TrafficRule
{
    /// <summary>A car that stands no more than so many metres over the line is still waiting at it.</summary>
    private const float StillAtLine = 2;
    private const float Standing = 0.1f;

    private readonly TurnLane? _leftTurn = intersection.Junction.Turns.Find(turn => turn.FromArm == arm && turn.Direction == TurnDirection.Left);

    public override void Process()
    {
        bool mayGo = signals.ColourOf(arm) != SignalColour.Red;
        bool mayGoLeft = mayGo || (_leftTurn is not null && signals.ColourOf(_leftTurn) != SignalColour.Red);
        float overLine = Transform.ToLocal(NoseOf(Car)).Z;
        bool isCommitted = overLine > (MathF.Abs(Car.Speed) < Standing ? StillAtLine : 0);
        // Once over the line on green, the driver may go on, whatever the light shows behind him.
        if (mayGo || !isCommitted || !intersection.EntryAllowed)
            (intersection.EntryAllowed, intersection.OnlyToTheLeft) = (mayGoLeft, !mayGo);
    }

    protected override bool Concerns(VehicleController car) => Facing(car) > 0.5f;
}
