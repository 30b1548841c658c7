/*
 * Plays one long session through the menus and compares its end with a second game. Run's steps
 * share no variables, but their order matters: each begins on the screen where the one before
 * stopped, and nine lessons come before the purchase that they must pay for. TakeLessons and
 * TakeExam both hand the driving to Pass, which checks the lesson's number and its result. Before
 * quitting, Run takes a Belongings snapshot, and the same snapshot from the second game has to
 * equal it.
 */
using Movaria.Game.Cameras;
using Movaria.Game.Driving;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Hud.Keys;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Loading;
using Movaria.Game.Looks;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Driving;
using Movaria.Plays.Garage;
using Movaria.Plays.Lessons;
using Movaria.Plays.Saving;

namespace Movaria.Plays.Whole;

/// <summary>A new player's first evening, with nothing but keys, mouse and gamepad, and what he finds the next day.</summary>
internal sealed class WholeRoad : Play
{
    private const string DreamCar = "skim";
    /// <summary>
    /// The lesson that is taken apart from the others: TakeLessons stops at 9, and TakeExam starts
    /// this one after the night ride.
    /// </summary>
    private const int Exam = 10;

    public override float TimeLimit => 2400;

    public override bool Quits => true;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await player.Open<StartOpening>();
        await ChooseLanguage(player);
        await TakeLessons(player);
        await BuyAndPaint(player);
        await RideAtNight(player);
        await TakeExam(player);

        // Taken before the clicks that end the game, as it reads from the running one. Records
        // compare by value, so the check below covers money, stars, car and paint at once.
        var today = Belongings.Of(player.Game);
        await player.Click("Exit");
        await player.Click("Quit");
        await player.Until("the game ends", () => player.Game.IsQuitting);
        player.Check($"tomorrow all is there: {today}", await player.InSecondGame(Belongings.Of) == today);
    }

    private static async Task ChooseLanguage(Player player)
    {
        await Look(player, "main-menu");
        await player.Click("Settings");
        await player.Click("SETTINGS_LANGUAGE");
        await player.Click("GERMAN");
        // Checks the setting itself and not only the picture. The play then goes back to English
        // before it leaves the settings.
        player.Check("the game speaks German", player.Game.Get<Strings>().Locale == "de");
        await Look(player, "language");
        await player.Click("ENGLISH");
        await player.Click("Back");
    }

    private static async Task TakeLessons(Player player)
    {
        await player.Click("Singleplayer");
        await Look(player, "modes");
        await player.Click("Missions");
        await Look(player, "lessons");
        await player.Click("Play");
        await player.DriveOffIfAsked();
        for (int lesson = 1; lesson < Exam; lesson++)
        {
            await Pass(player, lesson, takesPictures: lesson is 1 or 6);
            await player.UntilFocusOn("NextMission");
            if (lesson == 1)
                await Look(player, "result");
            // After lesson 8, 9 < 10 leads on to the next one. After lesson 9, 10 < 10 is false,
            // so the play returns to the menu instead of starting the exam.
            await player.Click(lesson + 1 < Exam ? "NextMission" : "MainMenu");
        }

        // The click on MainMenu only begins the change of scene. BuyAndPaint clicks in the menu at
        // once, so the change has to be over by then.
        await SceneLoaderManager.Settled();
    }

    private static async Task BuyAndPaint(Player player)
    {
        await player.Click("Garage");
        await player.UntilInGarageScreen();
        await player.BrowseTo(DreamCar);
        await Look(player, "garage");
        await player.Click("GarageMain");
        await player.Click("PopupYes");
        // Nothing here gives the player money, so this fails if the rewards of nine lessons don't
        // cover the price.
        player.Check("the lessons have paid for a new car", CarPurchase.IsOwned(DreamCar));
        await player.Wait(3);

        await player.Click("Customize");
        await player.Click(AnchorNames.PAINT_ANCHOR);
        await player.Click("Swatch3");
        await Look(player, "paint");
        await player.Click("TuningButton");
        await player.Click("Back");
        // The same button that led to the purchase. This time no popup is answered, and
        // RideAtNight goes straight on with Singleplayer.
        await player.Click("GarageMain");
    }

    private static async Task RideAtNight(Player player)
    {
        await player.Click("Singleplayer");
        await player.Click("FreeRide");
        await player.Click("Night");
        await player.Click("Select");
        await player.DriveOffIfAsked();
        // Compares the car in the scene, not the one chosen in the garage, so a purchase that
        // doesn't reach the road is noticed.
        player.Check("the new car is on the road", player.Car.Object.GetRequired<CarLooks>().VehicleId == DreamCar);
        await player.GetReadyToDrive(lights: true);
        // One driver serves both stretches, 9 seconds before the change of view and 20 after it.
        var driver = player.Tour(metres: 2000);
        await driver.Drive(seconds: 9);
        await player.Picture("night");
        await player.ChangeView(CameraMode.Interior);
        await driver.Drive(seconds: 20);
        await player.Picture("cockpit");
        await player.Stop();

        await player.Press(Key.Escape);
        await player.Click("MainMenu");
        await player.Click("PopupYes");
        await SceneLoaderManager.Settled();
    }

    private static async Task TakeExam(Player player)
    {
        await player.Click("Singleplayer");
        await player.Click("Missions");
        await player.Click("CarLessons");
        // No lesson is clicked here: the list itself must put the focus on "Lesson10", or the wait
        // doesn't end well.
        await player.UntilFocusOn($"Lesson{Exam}");
        await player.Click("Sunset");
        await player.Click("Play");
        await player.DriveOffIfAsked();
        await Pass(player, Exam, takesPictures: true);
        // Enter goes to whatever has the focus, so the licence must have it before the key is
        // pressed.
        await player.UntilFocusOn("CloseLicence");
        await Look(player, "licence");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("MainMenu");
        await player.Click("MainMenu");
        await SceneLoaderManager.Settled();
    }

    private static async Task Pass(Player player, int lesson, bool takesPictures)
    {
        await player.UntilLessonRuns();
        player.Check($"it is lesson {lesson}", LevelManager.Instance.GameStateConfiguration.Mission == lesson);
        await player.GetReadyForLesson();
        // Not awaited yet: the lesson is driven while this method waits 12 seconds and takes its
        // picture. The await further down lets the drive finish before the result is read.
        var driving = player.DriveLesson();
        await player.Wait(12);
        if (takesPictures)
            await player.Picture($"lesson-{lesson}");
        await driving;
        // The mistakes are part of the check's text, so a failed lesson tells at once what went
        // wrong.
        player.Check($"lesson {lesson} is passed {string.Join(", ", MissionManager.Instance.Mistakes)}", !MissionManager.Instance.HasFailed);
    }

    private static async Task Look(Player player, string picture)
    {
        await player.Wait(1.5f);
        await player.Picture(picture);
    }

    private sealed record Belongings(int Money, int Stars, string? Car, string Paint)
    {
        public static Belongings Of(GameHost game)
        {
            var car = game.Get<VehicleTuningController>().CurrentVehicle!;
            // As text, because the record's equality would compare a byte array by reference, and
            // two equal paints would then count as different.
            string paint = System.Text.Encoding.UTF8.GetString(Json.Write(car.VehiclePaintController.GetCarPaintData()));
            return new(GameEconomyManager.Instance.GetMoney(), ProgressionMissionManager.Instance.GetTotalStars(), car.VehicleId, paint);
        }

        /// <summary>
        /// Leaves out Paint, which is long. It still counts in the comparison, so two snapshots can
        /// read the same and differ.
        /// </summary>
        public override string ToString() => $"${Money}, {Stars} stars, {Car}";
    }
}
