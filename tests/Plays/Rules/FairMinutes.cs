/*
 * Sends scripted cars along courses through traffic and fails when the lesson records a mistake or
 * the car knocks against something. Practice.Begin opens the map first, since Network, Lesson and
 * the streets are read from what is then loaded. Drive then chains tours until its time is up:
 * Plan picks a course from where the car stands, the practice lays its zones, and a ScriptedDriver
 * follows it. Mistakes are counted by message and wiped from the lesson after each stop, so one
 * mistake doesn't end the run. The derived plays reuse Drive with another map, vehicle or
 * duration.
 */
using Movaria.Game;
using Movaria.Game.Driving;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Navigation;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Plays.City;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;
using Movaria.Rendering;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Navigation;
using Movaria.Roads.Network;
using static Movaria.Plays.Rules.Practice;

namespace Movaria.Plays.Rules;

/// <summary>
/// Five minutes of correct driving in traffic bring no mistake and no knock, and neither does overtaking on a country road,
/// nor a lesson along the middle of one without lines.
/// </summary>
internal class FairMinutes : Play
{
    /// <summary>Careful, but no machine. Every other tour is driven like this.</summary>
    private static readonly DrivingStyle Human = new()
    {
        Pace = 1.08f,
        Wander = 0.45f,
        LateForLimits = 40,
        OverLine = 1.5f,
        StopSeconds = 0.5f,
    };

    /// <summary>Seconds. On a busy country road it takes minutes until there is a gap to turn into.</summary>
    private const float LongestWait = 180;

    public override float TimeLimit => 8000;

    public override async Task Run(Player player)
    {
        await Drive(player, new(), 300);
        await OvertakeALorry(player);
        await KeepToTheMiddle(player);
    }

    /// <summary>
    /// Adds up mistakes, knocks and metres over all tours and judges them only at the end, so that
    /// one run can report several mistakes. Only a car that makes no headway breaks it off, with an
    /// exception.
    /// </summary>
    protected async Task Drive(Player player, LessonOpening opening, float seconds)
    {
        var practice = await Begin(player, opening);
        player.FrameSeconds = 0.04f;
        var (time, random, passed) = (player.Game.Time, Chance.Of("tours"), new List<Lane>());
        var (mistakes, knocks, metres) = (0, 0, 0f);
        // The sign makes each message count once, whatever number it carries, and a message with
        // zero adds nothing. The total must be kept here because the lesson's own count is reset
        // on the way.
        using var listening = player.Game.Get<Messenger>().Subscribe(Topics.UI.NUMBER_OF_MISTAKES_INCRESEAD, count => mistakes += Math.Sign(count));
        player.Car.Collided += knock => player.Note($"knock {++knocks} at {time.Now:0} s: {player.Describe(knock)}");
        double end = time.Now + seconds;
        for (int tour = 0; time.Now < end; tour++)
        {
            var course = Plan(player.Car, random, tour);
            practice.LayOut(course);
            // Human drives tours 0, 2, 5 and 7 of every eight. The shift after four matters
            // because Plan goes by the motorway on each fourth tour: tour 0 is Human and tour 4 is
            // not, so both styles get there. Plain alternation would always give it to the same
            // one.
            var driver = new ScriptedDriver(player, course, tour % 2 == tour / 4 % 2 ? Human : null);
            var (farthest, since) = (driver.Along, time.Now);
            while (!driver.HasArrived && time.Now < end)
            {
                // The 0.1 s lets the driver's time run out just after the end, when the loop's own
                // condition is false as well.
                await driver.Drive((float)(end - time.Now) + 0.1f, until: () =>
                {
                    // Only more than a metre of progress restarts the clock, so creeping in a
                    // queue still counts as movement once it adds up, while standing still
                    // doesn't.
                    if (driver.Along > farthest + 1)
                        (farthest, since) = (driver.Along, time.Now);
                    return Lesson.MistakesMade > 0 || time.Now > since + LongestWait;
                });
                string place = $"tour {tour}, {player.Car.Transform.Position:0}, {player.Car.SpeedKmh:0} km/h, minding \"{driver.Minding}\"";
                // A mistake is noted and the same driver goes on along the same course. It comes
                // before the test for being stuck, which would throw and lose the note.
                if (Lesson.Mistakes is [var mistake, ..])
                {
                    player.Note($"{mistake} at {time.Now:0} s: {place}, {LaneFacts.LaneFollowedBy(player.Car.Transform, 10)?.Lane}");
                    player.NoteTrafficAround();
                }
                else if (time.Now > since + LongestWait)
                {
                    player.NoteTrafficAround();
                    throw new PlayException($"Stuck: {place}");
                }
                // Without this the condition above would stay true and stop the driver again at
                // once.
                Lesson.ResetMistakes();
            }

            metres += driver.Along;
            // Legs are counted only if the car got as far as their entry, since time may run out
            // in the middle of a course.
            passed.AddRange(course.Legs.Where(leg => leg.Entry < driver.Along).Select(leg => leg.Lane));
        }

        player.Note($"{opening.Map}, {metres / 1000:0.0} km: {Tally(passed)}");
        // An average of 3 m/s, so 900 m in 300 s. Otherwise a car that hardly moves would pass for
        // faultless.
        player.Check($"{opening.Map}: it has got somewhere", metres > 3 * seconds);
        player.Check($"{opening.Map}: not one mistake ({mistakes})", mistakes == 0);
        player.Check($"{opening.Map}: it has touched nothing, and nothing has touched it", knocks == 0);
    }

    /// <summary>With one lane each way it takes longer than anybody may drive on the wrong side for no reason.</summary>
    private static async Task OvertakeALorry(Player player)
    {
        await Begin(player, new LessonOpening { Map = "outsideUSA" });
        EmptyTheStreets();
        // The longest lane that fits, as the run-up, the passing and the return all have to happen
        // on it.
        var lane = Network
            .Lanes.Where(lane => lane is { Oncoming: not null, SpeedLimit: > 25, Road: { Forward.Count: 1, Backward.Count: 1 } })
            .MaxBy(lane => lane.Length)!;
        // Beside the road: nobody pulls out onto a lane with the player on it.
        var verge = lane.Curve.At(60) + Ground.Right(lane.Curve.DirectionAt(60)) * 12;
        player.Car.Teleport(Pose.Facing(verge, lane.Curve.DirectionAt(60)));
        await player.Wait(1);
        // Counted from the end, this is 80 m along the lane: Length - (Length - 80). The player
        // waits beside the road at 60.
        var lorry = SendCar(lane, beforeEnd: lane.Length - 80, type => type.NeedsRoom);
        await player.Until("the lorry has some speed", () => lorry.Speed > 16, atMost: 60);

        float start = lorry.Tail - 25;
        // The car gets the lorry's speed along with its place, so the gap of 25 m doesn't change
        // at a stroke.
        player.Car.Teleport(Pose.Facing(lane.Curve.At(start), lane.Curve.DirectionAt(start)), lorry.Speed);
        var (time, onTheLeft, knocks, beside) = (player.Game.Time, 0f, 0, lane.Road!.Kind.LaneWidth);
        player.Car.Collided += _ => knocks++;
        // The offset grows from nothing at start + 10 to a whole lane's width at start + 60. The
        // drive ends as soon as the lead exceeds 10 m, wherever that is.
        await Drive(Beside(lane, start, lane.Length - 60, at => beside * Easing.Smooth(start + 10, start + 60, at)), () => Lead() > 10);
        float from = Along();
        // Here the limits are swapped, so the offset shrinks from a lane's width at from + 10 to
        // nothing at from + 60. The last 50 m run straight in the own lane.
        await Drive(Beside(lane, from, from + 110, at => beside * Easing.Smooth(from + 60, from + 10, at)));
        // More than 8 s on the left are required, because a quick pass would not show that a long
        // one is allowed.
        player.Check(
            $"a lorry is overtaken, with {onTheLeft:0.0} s on the left: [{string.Join(", ", Lesson.Mistakes)}], {knocks} knocks",
            onTheLeft > 8 && Lead() > 10 && Lesson.MistakesMade + knocks == 0
        );

        float Along() => lane.Curve.Project(player.Car.Transform.Position).Along;

        // Measured along the lane, so the sideways offset doesn't matter. Half the car's length
        // comes off because its rear has to be clear, not its middle.
        float Lead() => Along() - player.Car.Design.Size.Length / 2 - lorry.Along;

        Task<bool> Drive(IEnumerable<Vector3> points, Func<bool>? until = null) =>
            new ScriptedDriver(
                player,
                Course.Through([.. points]),
                new()
                {
                    TopSpeed = 100,
                    MindsOthers = false,
                    StopsAtEnd = false,
                }
            ).Drive(60, () =>
            {
                // Adds up frame by frame the time spent over the oncoming lane. With no condition
                // given, the result is false and the driver goes on to the end of the points.
                onTheLeft += LaneFacts.LaneUnder(player.Car.Transform, 3)?.Lane == lane.Oncoming ? time.Delta : 0;
                return until?.Invoke() == true;
            });
    }

    /// <summary>As everybody does who meets nobody on gravel.</summary>
    private static async Task KeepToTheMiddle(Player player)
    {
        await new LessonOpening { Map = "outsideGermany", Number = 4 }.Open(player.Game);
        await player.GetReadyForLesson();
        EmptyTheStreets();
        bool isSentRight = false;
        await player.DriveLesson(new() { KeepsToTheMiddle = true }, () =>
        {
            // Remembers the advice even if it shows only for a moment. The callback returns false
            // throughout, so it watches the lesson without ending it.
            isSentRight |= player.Says(Advice.KeepRight);
            return false;
        });
        player.Check($"a lesson along the middle of the road: [{string.Join(", ", Lesson.Mistakes)}]", !Lesson.InMission && Lesson.MistakesMade == 0);
        player.Check("the instructor lets him", !isSentRight);
    }

    /// <summary>To the middle of some street, by way of a roundabout, a quiet street or the fast lane of the motorway.</summary>
    protected virtual Course Plan(VehicleController car, Random random, int tour)
    {
        var data = PathFindingData.Instance;
        var search = new PathfindingDots(data.allWaypointNodesPlay);
        // A dot product above 0.7 admits directions within about 45 degrees of the car's own,
        // which keeps the way from starting on the oncoming lane.
        var start = data.WaypointsOctree.GetNearest(car.Transform.Position, 10, node => Vector3.Dot(node.Direction, car.Transform.Forward) > 0.7f)!;
        Vector3[] way;
        do
        {
            var via = Draw(lane =>
                tour % 4 == 0 ? lane is { Index: 1, Road.Kind.Style: RoadStyle.Highway, Length: > 500 } : lane.Ring is not null || lane.SpeedLimit < 9
            );
            var goal = Draw(lane => lane is { Road.Kind.IsMotorway: false, Length: > 70, Ring: null });
            // The second search begins with the node on which the first ends. Skip(1) drops the
            // double: A B V and V C G become A B V C G.
            way = [.. search.Find(start, via).Concat(search.Find(via, goal).Skip(1)).Select(node => node.worldPosition)];
        }
        // By chance he may be there already.
        while (way.Length < 2);
        return Course.Through(way, Network);

        WaypointNodePlay Draw(Func<Lane, bool> fits)
        {
            // Not every map has them all.
            Lane[] lanes = [.. Network.Lanes.Where(lane => lane is not TurnLane && fits(lane))];
            // GetItems can't draw from an empty array, so a map without a fitting lane offers all
            // its lanes except turns.
            var lane = random.GetItems(lanes is [] ? [.. Network.Lanes.Where(lane => lane is not TurnLane)] : lanes, 1)[0];
            // The node must belong to the drawn lane, because the nearest one could lie on the
            // lane beside it.
            return data.WaypointsOctree.GetNearest(lane.Curve.At(lane.Length / 2), 5, node => node.Lane == lane)!;
        }
    }

    private static string Tally(List<Lane> lanes)
    {
        // The first case that fits decides. Only turns from outside into a ring count as
        // roundabouts; a turn out of one falls to the regulation of its arm. A lane on the same
        // road as the one before it is a change of lane, not another street.
        var kinds = lanes.Select(
            (lane, i) =>
                lane switch
                {
                    TurnLane { JoinsMotorway: true } => "merges",
                    TurnLane { LeavesMotorway: true } => "exits",
                    TurnLane { From.Ring: null, To.Ring: not null } => "roundabouts",
                    TurnLane turn => turn.FromArm.Regulation.ToString(),
                    _ => i > 0 && lanes[i - 1].Road == lane.Road ? "changes of lane" : "streets",
                }
        );
        return string.Join(", ", kinds.CountBy(kind => kind).Select(kind => $"{kind.Value} {kind.Key}"));
    }
}

/// <summary>The same for an hour, by night, all over the first city; then for some minutes on each other map, by day.</summary>
internal sealed class FairHour : FairMinutes
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        foreach (string map in player.MapsOf(GameStateID.Missions))
        {
            bool isFirst = map == LevelManager.DEFAULT_MAP_NAME;
            // Each map begins its own practice and its own totals, so the checks, which carry the
            // map's name, are judged separately.
            await Drive(player, new() { Map = map, DayTime = isFirst ? DayTime.Night : DayTime.Day }, isFirst ? 3600 : 600);
        }
    }
}

/// <summary>Ten minutes in open country, where trains pass.</summary>
internal sealed class FairCountry : FairMinutes
{
    public override bool RunsInCi => false;

    /// <summary>
    /// The base Run isn't called, so the lorry and the lesson in the middle of the road are left
    /// out.
    /// </summary>
    public override Task Run(Player player) => Drive(player, new() { Map = "outsideUSA" }, 600);
}

/// <summary>Half an hour in a bus, which needs the whole junction for a turn.</summary>
internal sealed class FairBus : FairMinutes
{
    public override bool RunsInCi => false;

    public override Task Run(Player player) => Drive(player, new() { VehicleType = VehicleType.Bus }, 1800);

    /// <summary>
    /// The tour number has no influence on the course here, but Drive still uses it to choose the
    /// driving style.
    /// </summary>
    protected override Course Plan(VehicleController car, Random random, int tour) =>
        Course.Wandering(Network, car.Transform, metres: 2000, random.Next(), needsRoom: true);
}
