using Movaria.Game.City;
using Movaria.Game.City.Traffic;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Rules;
using Movaria.Game.Rules.Indicators;
using Movaria.Game.Rules.Motorway;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic;
using Movaria.Traffic.Junctions;

namespace Movaria.Plays.Rules;

/// <summary>A lesson without its route: the examiner sits in the car, and the play says where to drive.</summary>
internal sealed class Practice(Player player)
{
    private SceneObject? _zones;

    public static MissionManager Lesson => MissionManager.Instance;

    public static RoadNetwork Network => CityMap.Instance.Network;

    public static TrafficWorld Streets => CityMap.Instance.Traffic;

    public static async Task<Practice> Begin(Player player, LessonOpening opening)
    {
        await opening.Open(player.Game);
        var world = player.Game.World;
        world.Create("Anywhere").Add(new RelaxedArea { Size = new(10_000), RelaxedPenaltiesIds = ["goingOffRoutePenalty"] });
        foreach (var routeEvent in world.FindAll<RouteEvent>())
            routeEvent.Object.Active = false;
        world.FindAll<BlinkerUsageRule>().Find(rule => rule.Localized)?.Object.Parent?.Destroy();
        await player.GetReadyForLesson();
        return new Practice(player);
    }

    /// <summary>The first turn of the map that fits and has room before and after it.</summary>
    public static TurnLane Turn(Func<TurnLane, bool> fits) =>
        Network.Lanes.OfType<TurnLane>().First(turn => turn.From.Length > 60 && turn.To.Length > 45 && fits(turn));

    /// <summary>From so many metres before a turn, through it and some way on.</summary>
    public static Course Through(TurnLane turn, float runUp = 40, float runOut = 35) =>
        Course.Through(
            [.. Points(turn.From, turn.From.Length - runUp, turn.From.Length), .. Points(turn, 0, turn.Length), .. Points(turn.To, 0, runOut)],
            Network
        );

    public static IEnumerable<Vector3> Points(Lane lane, float from, float to)
    {
        for (float along = from; along < to; along += 2)
            yield return lane.Curve.At(along);
    }

    /// <summary>The same so many metres to the left, which may change on the way.</summary>
    public static IEnumerable<Vector3> Beside(Lane lane, float from, float to, Func<float, float> toTheLeft)
    {
        for (float along = from; along < to; along += 2)
            yield return lane.Curve.At(along) - Ground.Right(lane.Curve.DirectionAt(along)) * toTheLeft(along);
    }

    public static void EmptyTheStreets()
    {
        Streets.Options.VehicleCount = 0;
        TrafficManager.Instance.ClearTrafficOnArea(Vector3.Zero, 10_000);
    }

    /// <summary>One car, which moves off from so many metres before the end of a lane.</summary>
    public static Vehicle SendCar(Lane lane, float beforeEnd, Func<VehicleType, bool>? kind = null)
    {
        var place = new VehiclePose(lane.Curve.At(lane.Length - beforeEnd), lane.Curve.DirectionAt(lane.Length - beforeEnd));
        return Streets.PullOut(Streets.Options.Types.First(kind ?? (type => !type.NeedsRoom)), place)
            ?? throw new PlayException($"No car fits on {lane}");
    }

    /// <summary>Switches the lights of a junction, and waits until a turn has this colour. Yellow comes only after green.</summary>
    public Task Show(TurnLane turn, SignalColour colour)
    {
        var signals = Streets.SignalsAt(turn.Junction)!;
        var across = turn.Junction.Arms.MinBy(arm => MathF.Abs(Vector3.Dot(arm.Outward, turn.FromArm.Outward)))!;
        signals.ForceGreen(colour == SignalColour.Green ? turn.FromArm : across, seconds: 30);
        return player.Until($"the light is {colour}", () => signals.ColourOf(turn) == colour);
    }

    /// <summary>Lays the zones of a route over a course.</summary>
    public void LayOut(Course course)
    {
        // These have no zone that the car leaves, and would judge on.
        foreach (var rule in _zones.Alive?.GetAllInChildren<HighwayEnterRule>() ?? [])
            TrafficRulesManager.Instance.UnregisterRule(rule);
        _zones.Alive?.DestroyNow();
        _zones = player.Game.World.Create("Zones", zones => RouteZones.Furnish(zones, course.Legs.Select(leg => leg.Lane)));
    }

    /// <summary>Puts the car at the start of a course, on empty streets.</summary>
    /// <param name="setScene">Brings others, while the car stands beside the road: nobody pulls out onto a lane with the player on it.</param>
    public async Task StartOn(Course course, Func<Task>? setScene = null)
    {
        EmptyTheStreets();
        var (start, way) = (course.Line.At(0), course.Line.DirectionAt(0));
        if (setScene is not null)
        {
            player.Car.Teleport(Pose.Facing(start + Ground.Right(way) * 14, way));
            await player.Wait(0.5f);
            await setScene();
        }

        player.Car.Teleport(Pose.Facing(start, way));
        await player.Wait(0.2f);
        LayOut(course);
        // Until every cooldown that matters has ended.
        await player.Wait(3);
    }
}
