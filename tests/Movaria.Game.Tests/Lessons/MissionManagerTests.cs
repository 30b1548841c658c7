using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Core;
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Cutscenes;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Events.Animals;
using Movaria.Game.Lessons.Events.Parking;
using Movaria.Game.Lessons.Events.People;
using Movaria.Game.Lessons.Guidance;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Route;
using Movaria.Game.Loading;
using Movaria.Game.Looks;
using Movaria.Game.Navigation;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Rules;
using Movaria.Game.States;

namespace Movaria.Game.Tests.Lessons;

/// <summary>Lessons in the real city, without traffic rules: the car is carried along instead of driven.</summary>
public sealed class MissionManagerTests
{
    private static MissionManager Mission => MissionManager.Instance;

    private static int Money => GameEconomyManager.Instance.GetMoney();

    [Theory]
    [InlineData(0, 6, 3)]
    [InlineData(1, 6, 3)]
    [InlineData(2, 6, 2)]
    [InlineData(3, 6, 2)]
    [InlineData(4, 6, 1)]
    [InlineData(0, 3, 3)]
    [InlineData(1, 3, 2)]
    [InlineData(2, 3, 1)]
    public void Mistakes_cost_stars(int mistakes, int allowed, int stars) =>
        Assert.Equal(stars, MissionManager.StarsFor(mistakes, allowed, [0, 33.3f, 66.6f]));

    [Fact]
    public void Only_a_pass_pays_and_only_once()
    {
        using var game = Start(new LessonOpening { Number = 2, DayTime = DayTime.Rain });
        DailyObjectivesManager.Instance.OnCompleteALevelInCity1(); // else the day's objective pays with the lesson
        var (host, money, failures) = (game.Host, Money, 0);
        host.Get<Messenger>().Subscribe(Topics.UI.SHOW_MISSION_FAILED, () => failures++);

        // Failed: rolling over the line afterwards passes nothing.
        for (int i = 0; i < 7; i++)
            Mission.PenalizePlayerCreditsValue(10, "FORBIDDEN_AREA");
        Carry(host, 0, float.MaxValue);
        Assert.Equal((6, 1, money, 0), (Mission.MistakesMade, failures, Money, ProgressionMissionManager.Instance.GetTotalStars()));

        // Again, with two mistakes: the one in the cooldown doesn't count.
        Restart(host);
        int speeding = RewardPenaltyManager.GetKey("speedLimitPenalty");
        Mission.RewardPlayerCreditsValue(99999, "CORRECT_PARKING");
        Mission.PenalizePlayerCredits(speeding, "FORBIDDEN_AREA");
        Mission.PenalizePlayerCredits(speeding, "FORBIDDEN_AREA");
        Mission.PenalizePlayerCredits(RewardPenaltyManager.GetKey("noSuchPenalty"), "FORBIDDEN_AREA");
        Mission.PenalizePlayerCreditsValue(100 - RewardPenaltyManager.GetValue(speeding), "FORBIDDEN_AREA");
        Carry(host, 0, float.MaxValue);

        var result = Mission.GetMissionCompleteData();
        Assert.Equal(2, Mission.GetMistakes());
        Assert.Equal((2, 750, 150, 50, 950), (result.DisplayStars, result.RouteIncome, result.DrivingSkill, result.WeatherBonus, result.Profit));
        Assert.Equal((0, 0), Mission.AddCreditsToEconomy(isDoubleReward: false));
        Assert.Equal((money + 950, 2), (Money, ProgressionMissionManager.Instance.GetTotalStars()));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_misses_a_stop_leaves_the_route_and_overshoots_the_end_can_still_finish()
    {
        using var game = Start(new LessonOpening());
        var host = game.Host;
        var (route, running) = (host.World.Find<MissionLoader>()!.Route!, host.World.Find<RouteMissionManager>()!);
        var end = route.Stops[^1].Pose;

        Carry(host, 0, 200);
        Assert.False(running.RunningEvent.IsAlive);

        Put(host, route.Stops[0].Pose, seconds: 3);
        host.StepUntil(() => GPSSystem.Instance.Line.IsShown);
        Assert.Equal(["GOING_OFF_ROUTE"], Mission.Mistakes);

        Carry(host, 195, float.MaxValue);
        Put(host, end with { Position = end.ToWorld(Vector3.UnitZ * 25) }, seconds: 2);
        Assert.Equal((true, 1), (Mission.InMission, Mission.MistakesMade));

        Put(host, end, seconds: 2);
        Assert.Equal(3, Mission.GetMissionCompleteData().DisplayStars);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_night_lesson_borrows_the_time_of_day_and_the_exam_pays_its_prize_once()
    {
        using var game = Start(new LessonOpening { Number = 9, DayTime = DayTime.Sunset });
        var (host, level) = (game.Host, LevelManager.Instance.GameStateConfiguration);
        Assert.Equal(DayTime.Night, level.DayTime);

        LevelManager.Instance.SetMission(level.Mission + 1);
        List<(int Coins, bool IsPrize)> paid = [];
        for (int run = 0; run < 2; run++)
        {
            Restart(host);
            Assert.Equal((DayTime.Sunset, 3), (level.DayTime, Mission.MistakesAllowed));
            Carry(host, 0, 30);
            host.StepFor(15);
            Carry(host, 30, float.MaxValue);
            Put(host, host.World.Find<RouteEventParkCar>()!.ParkPosition.Pose, seconds: 2);
            var result = Mission.GetMissionCompleteData();
            paid.Add((result.Coins, result.Profit == 10000));
            // The lines on the result screen add up to its total.
            Assert.Equal(result.Profit, result.RouteIncome + result.DrivingSkill + result.WeatherBonus);
        }

        var people = host.World.Find<RouteEventPedestrianCrossing>()!;
        people.LazyHide();
        people.OnRestart();
        Assert.True(people.RouteCollider.Enabled);
        people.Stopper.Activate(autoDeactivateTime: 0.5f);
        Assert.True(people.Stopper.IsHolding);
        Assert.True(host.StepUntil(() => !people.Stopper.IsHolding));
        Assert.Equal([(5, true), (0, false)], paid);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void Who_passes_a_herd_before_it_steps_on_the_road_is_neither_blamed_nor_rewarded()
    {
        using var game = Start(new LessonOpening { Map = "outsideGermany", Number = 3 });
        var (host, rewards) = (game.Host, 0);
        host.Get<Messenger>().Subscribe(Topics.Mission.TRAFFIC_EVENT_AVOIDED, () => rewards++);
        var crossing = host.World.Find<RouteEventAnimalsCrossing>()!;

        crossing.StartEvent(new());
        Assert.True(host.StepUntil(() => crossing.Hint is not null));
        crossing.OnEnterForbiddenArea(new RouteEventForbiddenArea());
        Assert.False(crossing.ProcessEvent());
        Assert.Equal((0, 0), (rewards, Mission.MistakesMade));

        // Begun anew, the event has forgotten that the car was there.
        crossing.OnEnterActiveArea();
        crossing.OnRestart();
        crossing.StartEvent(new());
        Assert.False(crossing.ProcessEvent());
        Assert.Equal(1, rewards);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void The_instructor_talks_a_car_into_the_bay()
    {
        using var game = Start(new LessonOpening { Number = 9 });
        var host = game.Host;
        Carry(host, 0, float.MaxValue);
        var parking = host.World.Find<RouteEventParkCar>()!;
        (Vector3 Off, float Yaw, Advice Hint)[] tries =
        [
            (new(0, 0, -30), 0, Advice.Park),
            (new(-2.5f, 0, -12), 0, Advice.Park),
            (new(-2.5f, 0, 0), 0, Advice.ComeInAgain),
            (new(0, 0, -3), 0, Advice.Closer),
            (new(0, 0, 2), 0, Advice.BackUp),
            (new(-0.7f, 0, 0), -30, Advice.ComeInAgain),
        ];

        Assert.All(tries, attempt =>
        {
            var spot = parking.ParkPosition;
            Put(host, new Pose(spot.ToWorld(attempt.Off), spot.Rotation * Degrees.ToRotation(Vector3.UnitY * attempt.Yaw)), seconds: 1);
            Assert.Equal(attempt.Hint, parking.Hint);
        });
    }

    [Fact]
    public void A_trailer_can_lead_the_lesson_on_along_another_route()
    {
        using var game = Start(new LessonOpening());
        var host = game.Host;
        var points = host.World.Find<PathPointList>()!.PathPoints;
        Assert.InRange(DistanceToEnd(points[^1]), 0, 30);
        Assert.True(DistanceToEnd(points[1]) > 60);

        RouteEventAttachTrailer fetching = null!;
        host.World.Create("Fetch", point =>
        {
            var next = point.Add(new PathPointList { PathPoints = points[..2] });
            var entry = point.Add(EventLayout.Zone(width: 4, length: 4));
            fetching = point.Add(
                new RouteEventAttachTrailer
                {
                    RouteCollider = entry,
                    TrailerSpawnPosition = point.Transform,
                    NextPoints = next,
                }
            );
        });
        host.Get<Messenger>().Publish(Topics.Mission.MISSION_EVENT_TRIGGERED, fetching);
        host.StepFor(1);
        host.StepUntil(() => GPSSystem.Instance.Line.IsShown);
        Assert.InRange(DistanceToEnd(points[1]), 0, 30);
        Assert.True(Mission.InMission);
        Assert.Empty(game.Complaints);

        static float DistanceToEnd(PathPoint point) => Vector3.Distance(GPSSystem.Instance.Line.Points[^1], point.Transform.Position);
    }

    [Fact]
    public void A_lent_car_drives_with_its_own_power_until_the_lesson_has_been_passed()
    {
        using var game = Start(new LessonOpening());
        var (host, level) = (game.Host, LevelManager.Instance.GameStateConfiguration);
        string own = LevelManager.Instance.PlayerCar!.Design.Id;
        var lessons = (MissionConfiguration[])host.Get<MissionsCatalog>().GetMissions(level.VehicleType, level.MapName);
        lessons[0] = lessons[0] with
        {
            TestDriveCarData = Json.Read<TestDriveCarData>(
                """{ "carId": "veyle", "carHorsePower": 400, "carVisuals": { "_parts": [{ "Id": "Spoiler_ducktail" }] } }"""u8
            ),
        };

        Restart(host);
        var car = LevelManager.Instance.PlayerCar!;
        Assert.Equal(("veyle", 298.3f), (car.Design.Id, MathF.Round(car.Engine.PeakPower, 1)));
        Assert.True(car.Get<BaseCustomizableVehicle>()!.IsPartInstalled("Spoiler_ducktail"));
        Assert.False(car.Get<CarPerformanceManager>()!.MaySave);

        ProgressionMissionManager.Instance.AddMissionInfo(level.VehicleType, level.MapName, new MissionInfo(0, 1));
        Restart(host);
        Assert.Equal(own, LevelManager.Instance.PlayerCar!.Design.Id);
        Assert.Empty(game.Complaints);
    }

    private static StartedGame Start(LessonOpening opening)
    {
        var game = new StartedGame(opening, prepare: host =>
            host.Get<Assets>().Add<Template>(RulesFeature.GlobalRules, rules => rules.Add(new TrafficRulesManager()))
        );
        WaitForRoute(game.Host);
        return game;
    }

    private static void Restart(GameHost host)
    {
        host.Finish(SceneLoaderManager.HotReloadMission());
        WaitForRoute(host);
    }

    private static void WaitForRoute(GameHost host)
    {
        host.StepUntil(() => Mission.InMission && GPSSystem.Instance.Line.IsShown);
        var (cutscene, skips) = (host.World.Find<MissionCutscene>()!, 0);
        cutscene.OnSkipped += () => skips++;
        cutscene.Skip();
        Assert.Equal(1, skips);
        host.World.FindObject("Rules").Alive?.Destroy();
    }

    private static void Carry(GameHost host, float from, float to)
    {
        var route = host.World.Find<MissionLoader>()!.Route!;
        foreach (var (i, node) in route.Nodes.Index().Where(node => route.Metres[node.Index] >= from && route.Metres[node.Index] <= to))
            Put(host, new RouteStop(route.Stops[0].Place, node, route.Metres[i], IsLast: false).Pose, seconds: 0.08f, speed: 1);
    }

    private static void Put(GameHost host, Pose pose, float seconds, float speed = 0)
    {
        LevelManager.Instance.PlayerCar!.Teleport(pose, speed);
        host.StepFor(seconds);
    }
}
