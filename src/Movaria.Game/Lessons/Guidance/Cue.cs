using Movaria.Game.Driving;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Rules;
using Movaria.Game.Rules.Motorway;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>A junction or a change of lanes on a route, from where it begins to where it ends, in metres of the route.</summary>
internal sealed record Cue(float Start, float End, Advice Way, BlinkerState Signal, TurnLane? Turn = null)
{
    /// <summary>How far ahead it is announced at the least. Who leaves a motorway indicates long before; a roundabout is one long junction.</summary>
    public float Lead =>
        Turn switch
        {
            { LeavesMotorway: true } => HighwayExitRule.MIN_EXIT_DISTANCE + 90,
            { From.Ring: not null } => Turn.From.Length + 1,
            _ => 0,
        };

    /// <summary>The car must be slow to take it.</summary>
    public bool IsCorner => Way != Advice.StraightOn && Turn is { IsOnMotorway: false, From.Ring: null };

    public static List<Cue> Along(LessonRoute route)
    {
        var (cues, nodes, metres) = (new List<Cue>(), route.Nodes, route.Metres);
        for (int i = 1; i < nodes.Count; i++)
        {
            var (before, lane) = (nodes[i - 1].Lane, nodes[i].Lane);
            if (lane == before.Left)
                cues.Add(new(metres[i - 1], metres[i], Advice.LaneLeft, BlinkerState.Left));
            else if (lane == before.Right)
                cues.Add(new(metres[i - 1], metres[i], Advice.LaneRight, BlinkerState.Right));
            else if (lane != before && lane is TurnLane turn)
                cues.Add(new(metres[i - 1], metres[i - 1] + turn.Length, WayOver(turn, route), turn.Signal, turn));
        }

        return cues;
    }

    private static Advice WayOver(TurnLane turn, LessonRoute route) =>
        turn switch
        {
            { From.Ring: null, To.Ring: not null } => Advice.Roundabout(ExitsPassed(turn, route)),
            { To.Ring: not null } => Advice.StayOnRing,
            { From.Ring: not null } or { LeavesMotorway: true } => Advice.TakeExit,
            { JoinsMotorway: true } => Advice.Merge,
            { Direction: TurnDirection.Left or TurnDirection.Back } or { Indicator: Indicator.Left } => Advice.TurnLeft,
            { Direction: TurnDirection.Right } or { Indicator: Indicator.Right } => Advice.TurnRight,
            _ => Advice.StraightOn,
        };

    private static int ExitsPassed(TurnLane entry, LessonRoute route) =>
        route
            .Lanes.OfType<TurnLane>()
            .SkipWhile(turn => turn != entry)
            .Skip(1)
            .TakeWhile(turn => turn.To.Ring is not null)
            .Count(turn => turn.From.Next.Exists(other => other is TurnLane { To.Ring: null }));
}
