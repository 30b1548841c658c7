using Movaria.Game.City.Rails;

namespace Movaria.Game.Rules.Junctions;

/// <summary>Blames a driver who passes the red lamps of a level crossing. Its zone lies between the barriers.</summary>
public sealed class LevelCrossingRule(LevelCrossing crossing) : TrafficRule
{
    /// <summary>Seconds after the first flash: who was too near to stop by then is over the rails.</summary>
    private const float TimeToStop = 4;

    /// <summary>Metres from the rails to the zone's ends, behind the barriers.</summary>
    private const float HalfLength = 2.5f;

    private static readonly Verdict redLightPenalty = new(nameof(redLightPenalty), "LEVEL_CROSSING");

    public static void LayOver(SceneObject parent, LevelCrossing crossing)
    {
        var (road, at) = (crossing.Place.Road, crossing.Place.At);
        RuleZone.Add(
            parent,
            new LevelCrossingRule(crossing),
            crossing.Place.Position,
            road.Axis.DirectionAt(at),
            [
                .. RuleZone.Across(road.Axis, at - HalfLength, road.KerbLeft, road.KerbRight),
                .. RuleZone.Across(road.Axis, at + HalfLength, road.KerbLeft, road.KerbRight),
            ]
        );
    }

    public override void OnRuleActivate()
    {
        if (IsJudging && crossing is { IsClosed: true, SecondsClosed: > TimeToStop, BelongsToLesson: false })
            Penalize(redLightPenalty);
    }
}
