using Movaria.Game.City;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Lessons;
using Movaria.Game.Rules;
using Movaria.Plays.Driving;
using Movaria.Roads.Description;
using Movaria.Roads.Geometry;
using Movaria.Roads.Network;
using Movaria.Traffic.Junctions;
using static Movaria.Plays.Rules.Practice;

namespace Movaria.Plays.Rules;

/// <summary>Driving that comes close to a mistake and is none, and beside it the step too far.</summary>
internal sealed partial class CloseCalls : Play
{
    private static readonly DrivingStyle Heedless = new() { HeedsSigns = false, MindsOthers = false };

    private Player _player = null!;
    private Practice _practice = null!;

    public override float TimeLimit => 1800;

    public override async Task Run(Player player)
    {
        (_player, player.FrameSeconds) = (player, 0.04f);
        _practice = await Begin(player, new LessonOpening());
        await AtLights();
        await AtAnArrow();
        await AtAStopSign();
        await AcrossTheMainRoad();
        await OnTheRoad();
        await OutOfARoundabout();
        await BehindABend();
        await IntoAQueue();
        await PastAQueue();
        await AtTheLimitInMiles();
        await InAChildsWay();
        await InTheCountry();
    }

    private async Task AtLights()
    {
        var turn = Turn(turn => turn is { Junction.HasLights: true, Direction: TurnDirection.Straight });
        var course = Through(turn, runUp: 6);
        await _practice.StartOn(course);
        await _practice.Show(turn, SignalColour.Green);
        await _practice.Show(turn, SignalColour.Yellow);
        await Drive(course, Heedless with { TopSpeed = 8 });
        Expect("over the line on yellow, and into the junction on red");

        await _practice.StartOn(course);
        await _practice.Show(turn, SignalColour.Red);
        var creeping = new ScriptedDriver(_player, course, new() { OverLine = 3 });
        await creeping.Drive(10);
        await _practice.Show(turn, SignalColour.Green);
        await creeping.Drive(30);
        Expect("creeping over the line on red, and on at green");

        await _practice.Show(turn, SignalColour.Red);
        var inside = Course.Through([.. Points(turn, turn.Length / 3, turn.Length), .. Points(turn.To, 0, 20)]);
        await _practice.StartOn(inside);
        await Drive(inside, Heedless);
        Expect("put down inside a junction on red");
    }

    private async Task AtAnArrow()
    {
        // Where two roads lie to the left, it is for both.
        var from = Turn(turn => turn.Junction.Phases.Count > 3 && turn.From.Next.Count(IsLeft) > 1).From;
        foreach (var turn in from.Next.OfType<TurnLane>().Where(turn => turn.Direction != TurnDirection.Back))
        {
            var signals = Streets.SignalsAt(turn.Junction)!;
            var course = Through(turn, runUp: 6);
            await _practice.StartOn(course);
            await _player.Until("the main light is green", () => signals.ColourOf(turn.FromArm) == SignalColour.Green, atMost: 90);
            await _player.Until(
                "only the arrow is",
                () =>
                    signals.ColourOf(turn.FromArm) == SignalColour.Red
                    && from.Next.OfType<TurnLane>().Any(arrow => signals.ColourOf(arrow) == SignalColour.Green),
                atMost: 90
            );
            await Drive(course, Heedless);
            Expect($"{turn.Direction} on the arrow", IsLeft(turn) ? [] : ["RED_LIGHT"]);
        }

        static bool IsLeft(Lane lane) => lane is TurnLane { Direction: TurnDirection.Left };
    }

    private async Task AtAStopSign()
    {
        var course = Through(Turn(turn => turn is { FromArm.Regulation: Regulation.Stop, Direction: TurnDirection.Straight }));
        await _practice.StartOn(course);
        var driver = new ScriptedDriver(_player, course, Heedless with { TopSpeed = 20 });
        await driver.Drive(30, until: () => driver.Along > 36);
        _player.Hold(DrivingAction.Brake);
        await _player.Until("the speedometer shows 0", () => _player.Car.SpeedKmh < 0.5f);
        await _player.Wait(0.25f);
        _player.Release(DrivingAction.Brake);
        await driver.Drive(30);
        Expect("the shortest of stops, by key and over the line");

        await _practice.StartOn(course);
        driver = new ScriptedDriver(_player, course, Heedless with { TopSpeed = 20 });
        await driver.Drive(30, until: () => driver.Along > 40 - 14);
        await _player.Stop();
        await driver.Drive(30);
        Expect("a stop far before the line", "STOP_SIGN");
    }

    private async Task AcrossTheMainRoad()
    {
        var turn = Turn(turn =>
            turn is { FromArm.Regulation: Regulation.Yield, Direction: TurnDirection.Left, From.Ring: null, To.Ring: null, JoinsMotorway: false }
            && MainRoad(turn) is { Length: > 60 }
        );
        var course = Through(turn, runUp: 6);
        await _practice.StartOn(course);
        var other = SendCar(MainRoad(turn)!, beforeEnd: 24);
        other.IsHeld = true;
        await Drive(course, Heedless);
        Expect($"before a car that stands on the main road ({other.Remaining:0} m away)");
        EmptyTheStreets();

        static Lane? MainRoad(TurnLane turn) =>
            turn
                .Conflicts.Find(conflict =>
                    conflict is { MustYield: true, Other: { Direction: TurnDirection.Straight, FromArm.Regulation: Regulation.RightOfWay } }
                )
                ?.Other.From;
    }

    private async Task OnTheRoad()
    {
        var lane = Network.Lanes.Where(lane => lane is { Road.Kind.Style: RoadStyle.Avenue, Index: 0 }).MaxBy(lane => lane.Length)!;
        var toTheLeft = -Ground.Right(lane.Curve.DirectionAt(40));
        // Where nothing stands at the kerb that two wheels could knock over.
        float from = Enumerable
            .Range(5, (int)lane.Length - 75)
            .First(start =>
                !Points(lane, start + 24, start + 36)
                    .Any(point => CityMap.Instance.Scene.Props.Any(prop => Vector3.Distance(prop.Home.Translation, point) < 2.8f))
            );
        foreach (var (what, metres) in ((string, float)[])[("astride the line between two lanes", 1.9f), ("two wheels up the kerb", -1.5f)])
        {
            var course = Course.Through([
                .. Points(lane, from, from + 15),
                .. Points(lane, from + 27, from + 33).Select(point => point + toTheLeft * metres),
                .. Points(lane, from + 45, from + 65),
            ]);
            await _practice.StartOn(course);
            await Drive(course, Heedless with { TopSpeed = 25 });
            Expect(what);
        }

        var exit = Through(Turn(turn => turn is { ToArm.Road.Kind.Style: RoadStyle.Ramp, From.SpeedLimit: > 25 }), runUp: 350, runOut: 160);
        await _practice.StartOn(exit);
        await Drive(
            exit,
            new()
            {
                Pace = 1.05f,
                LateForLimits = 110,
                Cornering = 6,
                Braking = 3,
                Acceleration = 5,
            }
        );
        Expect("off the motorway, and late on the brake");
    }

    private Task Drive(Course course, DrivingStyle style) => new ScriptedDriver(_player, course, style).Drive(60);

    private void Expect(string what, params string[] mistakes)
    {
        _player.Check($"{what}: [{string.Join(", ", Lesson.Mistakes)}]", Lesson.Mistakes.SequenceEqual(mistakes));
        Lesson.ResetMistakes();
    }
}
