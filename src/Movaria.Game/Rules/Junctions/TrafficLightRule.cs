using Movaria.Game.City;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Lets a driver in by the colour that his light shows, or has shown when he passed its line.</summary>
public sealed class TrafficLightRule : JunctionSign
{
    /// <summary>A car that stands no more than so many metres over the line is still waiting at it.</summary>
    private const float StillAtLine = 2;
    private const float Standing = 0.1f;

    private static readonly Verdict redLightPenalty = new(nameof(redLightPenalty), "RED_LIGHT");

    private SignalState _signals = null!;
    private TurnLane? _leftTurn;
    private Entry _atLine,
        _entry;

    /// <summary>What the light lets a driver do; the later ones let him do more.</summary>
    private enum Entry
    {
        Refused,
        OnlyToTheLeft,
        Allowed,
    }

    public override Verdict Offence => redLightPenalty;

    public override bool StandsAt(Arm arm) => arm.Regulation == Regulation.Lights;

    /// <summary>Once over the line on green, the driver may go on, whatever the light shows behind him.</summary>
    public override bool MayEnter() => (_entry = _atLine > Shown() ? _atLine : Shown()) != Entry.Refused;

    /// <summary>Where five roads meet, two of them may lie to the left.</summary>
    public override bool MayTake(Arm road) =>
        _entry == Entry.Allowed
        || road == Arm
        || Junction.Turns.Exists(turn => turn.FromArm == Arm && turn.ToArm == road && turn.Direction == TurnDirection.Left);

    public override void OnRuleActivate() => _atLine = Entry.Refused;

    public override void Process()
    {
        float overLine = Transform.ToLocal(NoseOf(Car)).Z;
        if (overLine <= (MathF.Abs(Car.Speed) < Standing ? StillAtLine : 0))
            _atLine = Shown();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _atLine = Entry.Refused;
        _signals = CityMap.Instance.Traffic.SignalsAt(Junction)!;
        _leftTurn = Junction.Turns.Find(turn => turn.FromArm == Arm && turn.Direction == TurnDirection.Left);
    }

    private Entry Shown() =>
        _signals.ColourOf(Arm) != SignalColour.Red ? Entry.Allowed
        : _leftTurn is not null && _signals.ColourOf(_leftTurn) != SignalColour.Red ? Entry.OnlyToTheLeft
        : Entry.Refused;
}
