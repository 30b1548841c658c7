using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Loading;
using Movaria.Game.Loading.LoadingScreen;
using Movaria.Game.Looks;
using Movaria.Game.Races;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Game.Tutorial;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;
using Movaria.Plays.Garage;
using Movaria.Plays.Lessons;
using Movaria.Plays.Races;
using Movaria.Plays.Tutorial;

namespace Movaria.Plays.Whole;

/// <summary>A new player's first evening, with nothing but keys, mouse and gamepad, from the first drive to an evening with a friend; and the next day.</summary>
internal sealed partial class WholeGame : Play
{
    private const string DreamCar = "marlo";

    /// <summary>The first lesson that the starter's class of car isn't enough for.</summary>
    private const int NeedsDreamCar = 8;

    private const int Exam = 10;
    private const float FrameSeconds = 0.04f;

    /// <summary>The lessons that get a picture, and from how many metres on their route is worth one.</summary>
    private static readonly Dictionary<int, (string Name, float Metres)> Sights = new()
    {
        [1] = ("first-lesson", 170),
        [3] = ("riverside", 150),
        [8] = ("motorway", 400),
        [Exam] = ("exam", 40),
    };

    private Belongings? _yesterday;

    public override float TimeLimit => 2400;

    public override bool Quits => true;

    public override Func<Player, Task> NextDay => ComeBack;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = FrameSeconds;
        await player.Open<TutorialOpening>();
        await player.TakeFirstDrive();
        await ChooseLanguage(player);
        await TakeLessons(player);
        await RideAtNight(player);
        await TakeExam(player);
        await MakeCarHisOwn(player);
        await VisitAnotherCity(player);
        await Race(player);
        await MeetFriend(player);

        _yesterday = Belongings.Of(player.Game);
        await player.Click("Exit");
        await player.Click("Quit");
        await player.Until("the game ends", () => player.Game.IsQuitting);
    }

    private static async Task ChooseLanguage(Player player)
    {
        await player.PhotographScreen("main-menu");
        await player.Click("TopLanguage");
        await player.Click("GERMAN");
        player.Check("the game speaks German", player.Game.Get<Strings>().Locale == "de");
        await player.PhotographScreen("language");
        await player.Click("ENGLISH");
        await player.Click("Back");
    }

    private static async Task TakeLessons(Player player)
    {
        await player.Click("Singleplayer");
        await player.PhotographScreen("modes");
        await player.Click("Missions");
        await player.PhotographScreen("lessons");
        await player.Click("Play");
        await player.Until("the bar is half full", () => player.Find("LoadingBar") is LoadingBar { Shown: > 0.5f });
        await player.Picture("loading");
        for (int lesson = 1; lesson < Exam; lesson++)
        {
            await Pass(player, lesson);
            await player.UntilFocusOn("NextMission");
            if (lesson == 1)
                await player.PhotographScreen("result");
            await player.Click(lesson + 1 < Exam ? "NextMission" : "MainMenu");
            if (lesson + 1 == NeedsDreamCar)
            {
                await player.PhotographScreen("car-needed");
                await player.Click("PopupYes");
                await SceneLoaderManager.Settled();
                await BuyAndPaint(player);
            }
        }

        await SceneLoaderManager.Settled();
    }

    private static async Task BuyAndPaint(Player player)
    {
        await player.UntilInGarageScreen();
        await player.BrowseTo(DreamCar);
        await player.PhotographScreen("garage");
        await player.Click("GarageMain");
        await player.Click("PopupYes");
        player.Check("the lessons have paid for a new car", CarPurchase.IsOwned(DreamCar));
        await player.PhotographScreen("bought");
        await player.Wait(2);

        await player.Click("Customize");
        await player.Click(AnchorNames.PAINT_ANCHOR);
        await player.Click("Swatch0");
        await player.PhotographScreen("paint");
        await player.Click("TuningButton");
        await player.Click("Back");
        await player.Click("GarageMain");
    }

    private static async Task RideAtNight(Player player)
    {
        await RideFree(player, DayTime.Night, picture: "free-ride");
        var driver = player.Tour(metres: 3000);
        await Photograph(player, driver, "night");

        await player.Stop();
        await player.Press(DrivingAction.Map);
        await player.Wait(0.5f);
        await player.Click(player.PlaceIn(player.Find("FullMap")!, 0.75f, 0.25f));
        await player.PhotographScreen("map");
        await player.Press(DrivingAction.Map);
        await driver.Drive(seconds: 30);
        await player.Stop();

        await player.Press(DrivingAction.Pause);
        await player.Click("MainMenu");
        await player.Click("PopupYes");
        await SceneLoaderManager.Settled();
    }

    private static async Task TakeExam(Player player)
    {
        await player.Click("Singleplayer");
        await player.Click("Missions");
        await player.UntilFocusOn($"Lesson{Exam}");
        await player.Click("Sunset");
        await player.Click("Play");
        await Pass(player, Exam);
        await player.UntilFocusOn("CloseLicence");
        await player.PhotographScreen("licence");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("MainMenu");
        await player.Click("MainMenu");
        await SceneLoaderManager.Settled();
    }

    private static async Task Pass(Player player, int lesson)
    {
        await player.UntilLessonRuns();
        player.Check($"it is lesson {lesson}", LevelManager.Instance.GameStateConfiguration.Mission == lesson);
        if (lesson == 1)
            await player.PhotographScreen("opening-shot");
        await player.GetReadyForLesson();
        if (Sights.TryGetValue(lesson, out var sight))
        {
            var start = player.Car.Transform.Position;
            await player.DriveLesson(until: () => Vector3.Distance(start, player.Car.Transform.Position) > sight.Metres && player.IsAtItsBest);
            await player.PhotographDrive(sight.Name);
        }

        if (lesson == Exam)
        {
            await player.Press(DrivingAction.Pause);
            await player.PhotographScreen("pause");
            await player.Click("Resume");
        }

        await player.DriveLesson();
        player.Check($"lesson {lesson} is passed {string.Join(", ", MissionManager.Instance.Mistakes)}", !MissionManager.Instance.HasFailed);
    }

    private static async Task VisitAnotherCity(Player player)
    {
        await player.Click("Singleplayer");
        await player.Click("Missions");
        await player.Wait(0.5f);
        // His stars have opened the vans, so he is asked what to drive.
        if (player.Sees("CarLessons"))
            await player.Click("CarLessons");
        await player.Click("Chicago");
        await player.Wait(0.5f);
        await player.Click("Lesson1");
        await player.Click("Play");
        await player.UntilLessonRuns();
        player.Check("the lesson is in another city", LevelManager.Instance.GameStateConfiguration.MapName == "Chicago");
        await player.GetReadyForLesson();
        await player.DriveLesson(until: () => player.Car.Speed > 10 && player.IsAtItsBest);
        await player.PhotographDrive("another-city");
        await player.DriveLesson();
        player.Check($"it is passed {string.Join(", ", MissionManager.Instance.Mistakes)}", !MissionManager.Instance.HasFailed);
        await player.UntilFocusOn("NextMission");
        await player.Click("MainMenu");
        await SceneLoaderManager.Settled();
    }

    private static async Task Race(Player player)
    {
        await player.Click("Singleplayer");
        await player.Click("Race");
        await player.Click("LAP_X2");
        await player.Click("Drive");
        await SceneLoaderManager.Settled();
        var driver = new RacingDriver(player.Car);
        await player.Until("a bend of the track is reached", () => driver.Along is > 300 and < 1000, atMost: 60);
        await player.PhotographDrive("race");
        await player.Until("the race is over", () => player.Sees("FinalTime"), atMost: 400);
        await player.UntilFocusOn("NextMission");
        player.Check("the race pays", RaceTrackManager.Instance.GetCachedTotalMoney() > 0);
        await player.Click("MainMenu");
        await SceneLoaderManager.Settled();
    }

    private static async Task RideFree(Player player, DayTime dayTime, string car = DreamCar, string? picture = null)
    {
        await player.Click("Singleplayer");
        await player.Click("FreeRide");
        await player.Click($"{dayTime}");
        if (picture is not null)
            await player.PhotographScreen(picture);
        await player.Click("Drive");
        await SceneLoaderManager.Settled();
        player.Check("the new car is on the road", player.Car.Design.Id == car);
        await player.GetReadyToDrive(lights: true);
    }

    private static async Task Photograph(Player player, ScriptedDriver driver, string name)
    {
        await driver.Drive(seconds: 90, until: () => player.IsAtItsBest);
        await player.PhotographDrive(name);
    }

    private async Task ComeBack(Player player)
    {
        player.FrameSeconds = FrameSeconds;
        await player.Open<StartOpening>();
        player.Check($"all is there: {_yesterday}", Belongings.Of(player.Game) == _yesterday);
        await player.PhotographScreen("main-menu");

        await RideFree(player, DayTime.Rain, FriendsCar);
        var driver = player.Tour(metres: 3000, seed: 2);
        await Photograph(player, driver, "rain");
        await player.ChangeView(CameraMode.Interior);
        await driver.Drive(seconds: 20);
        await Photograph(player, driver, "cockpit");
    }

    private sealed record Belongings(int Money, int Stars, string? Car, string Paint)
    {
        public static Belongings Of(GameHost game)
        {
            var car = game.Get<VehicleTuningController>().CurrentVehicle!;
            string paint = System.Text.Encoding.UTF8.GetString(Json.Write(car.VehiclePaintController.GetCarPaintData()));
            return new(GameEconomyManager.Instance.GetMoney(), ProgressionMissionManager.Instance.GetTotalStars(), car.VehicleId, paint);
        }

        public override string ToString() => $"${Money}, {Stars} stars, {Car}";
    }
}
