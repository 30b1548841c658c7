using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Loading;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Plays.Lessons;

namespace Movaria.Game.Tests.Lessons;

public sealed class LessonResultTests : IDisposable
{
    private const string Map = LevelManager.DEFAULT_MAP_NAME;

    private readonly StartedGame _game = StartedGame.InGarage();

    private static GameStateConfiguration Level => LevelManager.Instance.GameStateConfiguration;

    private static int Money => GameEconomyManager.Instance.GetMoney();

    private int Exam => _game.Host.Get<MissionsCatalog>().CarLessons.Exam;

    private UIMissionComplete Result => _game.Host.World.Find<UIMissionComplete>()!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ARunPaysOnceAndAWorseOneTakesNoStarsAndNextGoesOnByOne()
    {
        Open(lesson: 1);
        DailyObjectivesManager.Instance.OnCompleteALevelInCity1(); // else the day's objective pays with the lesson
        int before = Money;
        Pass();
        int paid = MissionManager.Instance.GetMoneyEarned();
        Result.Show();
        MissionManager.Instance.AddCreditsToEconomy(isDoubleReward: false);
        _game.Host.StepFor(6);
        Assert.True(paid > 0 && Result.IsOpen);
        Assert.Equal(before + paid, Money);

        Result.RestartMission();
        Result.NextMission();
        Settle();
        Assert.Equal((1, false), (Level.Mission, Result.IsOpen));
        Pass(mistakes: 4);
        Assert.Equal((1, 3), (MissionManager.Instance.GetMissionCompleteData().DisplayStars, ProgressionMissionManager.Instance.GetTotalStars()));
        Assert.Equal(4, MissionManager.Instance.Scores.Count);

        Result.NextMission();
        Result.NextMission();
        Settle();
        Assert.Equal(2, Level.Mission);
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void OnlyTheFirstPassOfTheExamEarnsTheLicenceAndAgainIsStillTheExam()
    {
        Open(Exam);
        var licence = _game.Host.World.Find<UIDriversLicense>()!;
        Pass();
        _game.Host.StepFor(5);
        Assert.True(licence.IsOpen);
        licence.Close();

        Result.RestartMission();
        Settle();
        Pass();
        _game.Host.StepFor(5);
        Assert.False(licence.IsOpen);
        Assert.True(MissionManager.Instance.GetMoneyEarned() < MissionManager.FirstExamMoney);
        Assert.Equal(
            [new MissionInfo(MissionUtils.GetMissionConfigFromCurrentGameState()!.Id, 3)],
            ProgressionMissionManager.Instance.GetListOfMissionInfoForCity(VehicleType.Car, Map)
        );
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void ALessonForAnotherCarIsRefusedAndOnlyTheWayToTheGarageKeepsIt()
    {
        var lessons = (MissionConfiguration[])_game.Host.Get<MissionsCatalog>().GetMissions(VehicleType.Car, Map);
        lessons[1] = lessons[1] with { RequiredCarCategory = CarCategory.Supercar };
        Open(lesson: 1);
        var refusal = _game.Host.World.Find<CarTierPanel>()!;
        Pass();

        Result.NextMission();
        Assert.True(refusal.IsOpen && !SceneLoaderManager.IsRunning);
        refusal.Close();
        Assert.Equal((1, null), (Level.Mission, LevelManager.Instance.GetForceCarCategory()));

        DriveNextAtSunset();
        refusal.ReturnToMainMenu();
        _game.Host.Finish(SceneLoaderManager.Settled());
        var plan = GameStateManager.Instance.Plan;
        Assert.Equal((2, DayTime.Sunset, CarCategory.Supercar), (plan.Mission, plan.DayTime, plan.ForceCarCategory?.CarCategory));
    }

    [Fact]
    public void WhoWasLentACarDoesNotGoOnInTheBusThatHeHasSelected()
    {
        Open(lesson: 1);
        var refusal = _game.Host.World.Find<CarTierPanel>()!;
        Pass();
        InventoryManager.Instance.AddCarToInventory("metroline");
        _game.Host.Get<PersistentDataManager>().GetDataHandler<ProgressDataHandler>().SelectCar("metroline", copyId: null);

        foreach (var wayOn in (Action[])[Result.NextMission, Result.RestartMission])
        {
            wayOn();
            Assert.True(refusal.IsOpen && !SceneLoaderManager.IsRunning);
            refusal.Close();
        }
    }

    [Fact]
    public void TheListAfterANightLessonDrivesOffAtTheChosenTime()
    {
        var lessons = (MissionConfiguration[])_game.Host.Get<MissionsCatalog>().GetMissions(VehicleType.Car, Map);
        lessons[0] = lessons[0] with { DayTime = DayTime.Night };
        Open(lesson: 1);
        Assert.Equal(DayTime.Night, Level.DayTime);
        Pass();
        DriveNextAtSunset();
        Settle();
        Assert.Equal((2, DayTime.Sunset, false, false), (Level.Mission, Level.DayTime, Result.IsOpen, Result.MissionList.IsOpen));
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void AResultThatIsShownAgainStillLeadsToTheNextLesson_WhichMayLeaveItsTimeOfDayToChance()
    {
        var lessons = (MissionConfiguration[])_game.Host.Get<MissionsCatalog>().GetMissions(VehicleType.Car, Map);
        lessons[1] = lessons[1] with { DayTime = DayTime.Random };
        Open(lesson: 1);
        Pass();
        _game.Host.StepFor(6);
        Result.Close();
        GameStateManager.Instance.Enter<MissionCompleteGameState>();
        _game.Host.StepFor(6);
        Assert.True(Result.IsOpen);

        Result.NextMission();
        Settle();
        Assert.Equal((2, false), (Level.Mission, Result.IsOpen));
        Assert.True(Level.DayTime is DayTime.Day or DayTime.Sunset);
        Assert.True(_game.Host.StepUntil(() => MissionManager.Instance.InMission, 10));
        MissionManager.Instance.PenalizePlayerCreditsValue(10, "RED_LIGHT");
        Assert.Equal(1, MissionManager.Instance.MistakesMade);
        Assert.Empty(_game.Complaints);
    }

    private void Open(int lesson) => _game.Host.Finish(new LessonOpening { Number = lesson }.Open(_game.Host));

    private void DriveNextAtSunset()
    {
        Result.MissionList.Open();
        _game.Host.StepFor(0.5f);
        foreach (var key in (UiKey[])[UiKey.PageRight, UiKey.Accept])
            _game.Host.Get<UiRoot>().Focus.Key(new KeyEvent { Key = key });
    }

    private void Settle()
    {
        _game.Host.Finish(SceneLoaderManager.Settled());
        _game.Host.StepFor(0.5f);
    }

    private void Pass(int mistakes = 0)
    {
        for (int mistake = 0; mistake < mistakes; mistake++)
            MissionManager.Instance.PenalizePlayerCreditsValue(10, "RED_LIGHT");
        _game.Host.World.Find<GenericMissionTypeManager>()!.SkipToEnd();
    }
}
