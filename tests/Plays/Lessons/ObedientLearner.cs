using Movaria.Game.City.Rails;
using Movaria.Game.City.Traffic;
using Movaria.Game.Driving;
using Movaria.Game.Lessons;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Rules;
using Movaria.Roads.Network;

namespace Movaria.Plays.Lessons;

/// <summary>
/// Who does only what he is told is never blamed. The drivers of all other plays know the rules, so they notice neither a
/// sentence that is missing nor one that comes too late.
/// </summary>
internal sealed class ObedientLearner : Play
{
    public override float TimeLimit => 2000;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await Drive(player, "at stop signs", new() { Name = "STOP_SIGNS" });
        await Drive(player, "changing lanes before a light", new() { Name = "CHANGING_LANES" });
        await Drive(player, "at a junction without signs", new() { Name = "RIGHT_OF_WAY" }, MeetSomebody);
        await Drive(player, "on a ramp and the motorway behind it", new() { Map = "Highway_Europe", Name = "JOINING" }, Overtake);
        var atNight = new LessonOpening
        {
            Map = "outsideGermany",
            Name = "TOWN_SIGNS",
            DayTime = DayTime.Night,
        };
        await Drive(player, "in the dark at a level crossing", atNight, MeetTrain);
    }

    private static async Task Drive(Player player, string where, LessonOpening lesson, Func<Player, Beginner, Task>? meet = null)
    {
        await lesson.Open(player.Game);
        await player.SkipOpeningShot();
        player.Note($"=== {where}");
        var (learner, diary) = (new Beginner(player), new LessonDiary(player, place: 0));
        diary.Open();
        var keeping = diary.Keep();
        if (meet is not null)
            await meet(player, learner);
        await learner.Drive();
        diary.IsClosed = true;
        await keeping;
        player.Check($"{where}, who does as he is told is blamed for nothing [{diary.Blames}]", diary.Blames == "");
        player.Check("and he passes", MissionManager.Instance is { InMission: false, HasFailed: false });
    }

    /// <summary>Somebody comes from the right, and gets there with him.</summary>
    private static async Task MeetSomebody(Player player, Beginner learner)
    {
        var turn = player.Route.Lanes.OfType<TurnLane>().First(turn => turn.FromArm.Regulation == Regulation.GiveWayToRight);
        var road = turn.Conflicts.First(conflict => conflict is { MustYield: true, Other.From.Length: > 60 }).Other.From;
        await learner.Drive(until: () => Vector3.Distance(player.Car.Transform.Position, turn.Curve.At(0)) < 45);
        TrafficManager.Instance.ClearTrafficOnArea(turn.Curve.At(0), 100);
        Practice.SendCar(road, beforeEnd: 30);
    }

    /// <summary>Then the arrows lie in the lane on his right, and nobody else is there to overtake.</summary>
    private static async Task Overtake(Player player, Beginner learner)
    {
        await learner.Drive(until: () => player.Here > 350);
        player.Check("the signal for joining has ended by itself", player.Car.Lights.Indicator == BlinkerState.None);
        var here = player.LaneHere;
        List<Vector3> way = [player.Car.Transform.Position, .. WayWords.PointsAfter(here.Lane.Left!, here.Along + 60, 150)];
        await player.DriveOver(way, new() { StopsAtEnd = false });
        TrafficManager.Instance.ClearTrafficOnArea(player.Car.Transform.Position, 400);
    }

    /// <summary>One that the lesson hasn't sent.</summary>
    private static async Task MeetTrain(Player player, Beginner learner)
    {
        var railways = player.Game.World.Find<Railways>()!;
        LevelCrossing? Near() =>
            railways.Crossings.FirstOrDefault(crossing => Vector3.Distance(crossing.Place.Position, player.Car.Transform.Position) < 135);
        await learner.Drive(until: () => Near() is not null);
        railways.Send(Near()!);
    }
}
