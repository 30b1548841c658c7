using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Events.Hazards;
using Movaria.Game.Options;
using Movaria.Game.Rules;
using Movaria.Plays.Driving;
using Movaria.Plays.Lessons;
using Movaria.Rendering;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using static Movaria.Plays.Rules.Practice;

namespace Movaria.Plays.Rules;

// Odd, but lawful: what else people do on the road, mostly because of others.
internal sealed partial class CloseCalls
{
    /// <summary>He signals as soon as he is in the ring, which bends the other way for long.</summary>
    private async Task OutOfARoundabout()
    {
        var (entry, exit) = Network
            .Lanes.OfType<TurnLane>()
            .Where(turn => turn is { From: { Ring: null, Length: > 40 }, To: { Ring: not null, Length: > 60 } })
            .SelectMany(entry => entry.To.Next.OfType<TurnLane>().Select(exit => (entry, exit)))
            .First(turns => turns.exit.To is { Ring: null, Length: > 45 });
        var course = Course.Over([entry.From, entry, exit.From, exit, exit.To], from: entry.From.Length - 35, shortBy: exit.To.Length - 40);
        await _practice.StartOn(course);
        var driver = new ScriptedDriver(_player, course, Heedless with { Indicates = false });
        await driver.Drive(60, until: () => driver.Along > 37 + entry.Length);
        await _player.Press(DrivingAction.BlinkerRight);
        await driver.Drive(60);
        Expect("out of a roundabout, with an early signal");
        if (_player.Car.Lights.Indicator != BlinkerState.None)
            await _player.Press(DrivingAction.BlinkerRight);
    }

    /// <summary>The bend has turned the car to the signalled side already when it waits in the junction.</summary>
    private async Task BehindABend()
    {
        const float RunUp = 80;
        var turn = Network
            .Lanes.OfType<TurnLane>()
            .Where(turn => turn is { Direction: TurnDirection.Left, From: { Ring: null, Length: > RunUp + 5 }, To: { Ring: null, Length: > 45 } })
            .MaxBy(turn => Vector3.Dot(Ground.Right(turn.Curve.DirectionAt(0)), turn.From.Curve.DirectionAt(turn.From.Length - RunUp)))!;
        var course = Through(turn, RunUp);
        await _practice.StartOn(course);
        await _player.Press(DrivingAction.BlinkerLeft);
        var driver = new ScriptedDriver(_player, course, Heedless with { Indicates = false, TopSpeed = 25 });
        await driver.Drive(60, until: () => driver.Along > RunUp + turn.Length * 0.7f);
        await _player.Stop();
        await _player.Wait(4);
        await driver.Drive(60);
        Expect("a wait in a turn behind a bend, with an early signal");
        if (_player.Car.Lights.Indicator != BlinkerState.None)
            await _player.Press(DrivingAction.BlinkerLeft);
    }

    private async Task IntoAQueue()
    {
        var merge = Turn(turn => turn.JoinsMotorway);
        var main = merge.To.Left!;
        var course = Course.Through(
            [.. Points(merge.From, merge.From.Length - 10, merge.From.Length), .. Points(merge.To, 0, 44), .. Points(main, 59, 67)],
            Network
        );
        await _practice.StartOn(course, () => Park(main, 83, 44));
        await Drive(course, Heedless with { TopSpeed = 9 });
        Expect("from the ramp into a gap of a standing queue");
    }

    /// <summary>Whoever waits at a red light hasn't broken down.</summary>
    private async Task PastAQueue()
    {
        var turn = Turn(turn => turn is { Junction.HasLights: true, Direction: TurnDirection.Straight, From: { Length: > 85, Oncoming: not null } });
        var (lane, width) = (turn.From, turn.From.Road!.Kind.LaneWidth);
        var course = Course.Through([
            .. Beside(lane, lane.Length - 85, lane.Length - 2, at => width * Easing.Smooth(lane.Length - 80, lane.Length - 68, at)),
        ]);
        await _practice.StartOn(course, async () =>
        {
            for (int i = 0; i < 5; i++)
            {
                await _practice.Show(turn, SignalColour.Red);
                SendCar(lane, beforeEnd: lane.Length - 40);
                await _player.Wait(i < 4 ? 5 : 12);
            }

            await _practice.Show(turn, SignalColour.Red);
        });
        await Drive(course, Heedless with { TopSpeed = 20 });
        Expect("on the wrong side past a queue at a red light", "WRONG_WAY_PENALTY");
    }

    private async Task AtTheLimitInMiles()
    {
        var settings = SettingsManager.Instance.GetCurrentSettings();
        (int before, settings.Units) = (settings.Units, (int)Units.Mph);
        var lane = Network.Lanes.Where(lane => lane is { Road.Kind.Style: RoadStyle.Avenue, Index: 0 }).MaxBy(lane => lane.Length)!;
        var course = Course.Through([.. Points(lane, 5, lane.Length - 5)]);
        await _practice.StartOn(course);
        bool hasTurnedRed = false;
        await new ScriptedDriver(_player, course, Heedless with { TopSpeed = 52 }).Drive(40, until: () =>
        {
            bool isAtLimit = (int)SpeedConverter.ConvertSpeed(_player.Car.Speed) == 30;
            hasTurnedRed |= isAtLimit && _player.Hud.Layout.SpeedLimit.Zoom > 1;
            return false;
        });
        settings.Units = before;
        _player.Check("at 30 mph the sign for 30 mph stays white", !hasTurnedRed);
        Expect("at the limit in miles");
    }

    private async Task InAChildsWay()
    {
        await new LessonOpening { Name = "STOP_SIGNS" }.Open(_player.Game);
        await _player.GetReadyForLesson();
        EmptyTheStreets();
        var child = _player.Game.World.FindAll<Scenario_ChildWithBall>(Include.Inactive).Single();
        await _player.DriveLesson(new() { MindsOthers = false }, until: () => child.HasKicked);
        // As if he had come to a halt just there.
        var place = _player.RunningEvent!.Transform;
        _player.Car.Teleport(Pose.Facing(place.ToWorld(-Vector3.UnitZ), place.Forward));
        await _player.Until("the child is over the road", () => child.IsOver, atMost: 20);
        Expect("standing in the way of a child");
    }

    private async Task InTheCountry()
    {
        _practice = await Begin(_player, new LessonOpening { Map = "outsideUSA" });
        var track = Network.Lanes.Where(lane => lane is { Road.Kind.Style: RoadStyle.Track, Oncoming: not null }).MaxBy(lane => lane.Length)!;
        foreach (float metres in (float[])[0.15f, 0.4f])
        {
            var course = Course.Through([.. Beside(track, 10, 160, _ => track.Road!.Kind.LaneWidth / 2 + metres)]);
            await _practice.StartOn(course);
            await Drive(course, Heedless with { TopSpeed = 28 });
            Expect($"along a track, {metres} m left of its middle");
        }

        var road = Network.Lanes.Where(lane => lane is { Oncoming: not null, Road.Kind.Style: RoadStyle.Country }).MaxBy(lane => lane.Length)!;
        await PastBrokenLorries(road, 9, 80);
        await PastBrokenLorries(road, 18, 80, 102);
        await BeforeAFastCar();
    }

    private async Task PastBrokenLorries(Lane lane, float kmh, params float[] lorries)
    {
        var (first, last, width) = (lorries[0], lorries[^1], lane.Road!.Kind.LaneWidth);
        var course = Course.Through([
            .. Beside(lane, 20, last + 55, at => width * Easing.Smooth(first - 32, first - 17, at) * Easing.Smooth(last + 30, last + 12, at)),
        ]);
        await _practice.StartOn(course, () => Park(lane, [.. lorries.Reverse()]));
        await Drive(course, Heedless with { TopSpeed = kmh });
        Expect($"at {kmh} km/h past {lorries.Length} that have broken down");
    }

    /// <summary>It brakes at the mere sight of him. He is gone a second before it would come; with half of that time he isn't.</summary>
    private async Task BeforeAFastCar()
    {
        await CrossBefore(6.7f, isOncoming: false, Heedless);
        await CrossBefore(5, isOncoming: false, Heedless, "YIELD_INCOMING");
        // A car that is still slow on its lane will be faster by the time it comes.
        await CrossBefore(7.2f, isOncoming: true, Heedless with { Acceleration = 1.2f });
    }

    private async Task CrossBefore(float seconds, bool isOncoming, DrivingStyle style, params string[] mistakes)
    {
        var turn = Turn(turn => turn is { Direction: TurnDirection.Left, To.Length: > 80 } && FastWay(turn) is not null);
        var theirs = FastWay(turn)!;
        var course = Through(turn, runUp: 6, runOut: 70);
        await _practice.StartOn(course);
        Streets.Options.VehicleCount = 1;
        var car = SendCar(theirs.Other.From, beforeEnd: 270);
        await _player.Until("a fast car comes", () => car.Speed > 15 && car.Remaining + theirs.OtherStart < seconds * car.Speed, atMost: 60);
        await Drive(course, style);
        Expect($"to the left, {seconds} s before a fast car {(isOncoming ? "that comes towards him" : "on the main road")}", mistakes);

        Conflict? FastWay(TurnLane turn) =>
            turn.Conflicts.Find(conflict =>
                conflict
                    is { MustYield: true, Merges: false, Other: { Direction: TurnDirection.Straight, From: { Length: > 350, SpeedLimit: > 18 } } }
                && Ground.Turn(turn.Curve.DirectionAt(0), conflict.Other.Curve.DirectionAt(0)) is var angle
                && (isOncoming ? MathF.Abs(angle) > 150 : angle is > -150 and < -30)
            );
    }

    /// <summary>The farthest first: nobody pulls out close before another.</summary>
    private static Task Park(Lane lane, params float[] places)
    {
        foreach (float along in places)
            SendCar(lane, lane.Length - along, type => lane.Road!.Kind.Style != RoadStyle.Country || type.NeedsRoom).IsHeld = true;
        return Task.CompletedTask;
    }
}
