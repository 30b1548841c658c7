using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Loading;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Saving;

namespace Movaria.Plays.Lessons;

/// <summary>From the main menu to the licence by gamepad and keys: a lesson passed, one failed, the garage, and the exam.</summary>
internal sealed class LessonRoad : Play
{
    private static readonly string[] SixMistakes =
    [
        "SEATBELT_PENALTY",
        "RED_LIGHT",
        "BLINKER_PENALTY",
        "SPEED_LIMIT_PENALTY",
        "WRONG_WAY_PENALTY",
        "TRAFFIC_COLLISION_PENALTY",
    ];

    private static GameStateConfiguration Level => LevelManager.Instance.GameStateConfiguration;

    private static (int Stars, int Money) Savings => (ProgressionMissionManager.Instance.GetTotalStars(), GameEconomyManager.Instance.GetMoney());

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<GarageOpening>();
        await PassTheFirstLesson(player);
        var earned = Savings;
        await FailTheSecond(player);
        player.Check("failing costs nothing and earns nothing", Savings == earned);
        player.Check("a second game on the same folder has stars and money", await player.InSecondGame(_ => Savings) == earned);
        await PassTheExam(player);
    }

    private static async Task PassTheFirstLesson(Player player)
    {
        DailyObjectivesManager.Instance.OnCompleteALevelInCity1(); // else the day's objective pays with the lesson
        int money = Savings.Money;
        foreach (string focus in (string[])["Singleplayer", "Missions", "Lesson1"])
            await Confirm(player, focus);
        await player.UntilLessonRuns();
        await player.GetReadyForLesson();
        await player.DriveLesson();

        await player.Wait(2.2f);
        await player.Picture("money-flies");
        await player.UntilFocusOn("NextMission");
        await player.Wait(1);
        await player.Picture("result");
        player.Check("three stars and the pay have come", Savings == (3, money + MissionManager.Instance.GetMoneyEarned()) && Savings.Money > money);
    }

    private static async Task FailTheSecond(Player player)
    {
        await Confirm(player, "NextMission");
        await player.UntilLessonRuns();
        player.Check("next leads to the second lesson", Level.Mission == 2 && !player.Sees("NextMission"));
        await player.Until("the counter shows", () => player.Sees("MistakeCount"));
        player.MakeMistakes(SixMistakes[..2]);
        await player.Wait(1);
        await player.Picture("two-mistakes");
        player.MakeMistakes(SixMistakes[2..]);
        await player.UntilFailed();
        await player.Wait(1);
        await player.Picture("failed");
        player.Check("time stands still", player.Game.Time.Paused.Any);

        await player.Press(Key.Enter);
        await player.UntilLessonRuns();
        await player.Until("the count begins anew", () => player.Find("MistakeCount") is Label { Text: "0/6" });
        player.Check("it is the same lesson, and time runs", Level.Mission == 2 && !player.Game.Time.Paused.Any);
        player.MakeMistakes(SixMistakes);
        await player.UntilFailed();
        await player.Press(Key.Escape);
        await SceneLoaderManager.Settled();
        await player.UntilFocusOn("Singleplayer");
    }

    private static async Task PassTheExam(Player player)
    {
        var (exam, count) = player.Game.Get<MissionsCatalog>().CarLessons;
        await new LessonOpening { Number = exam, DayTime = DayTime.Sunset }.Open(player.Game);
        await player.Until("the exam is announced", () => player.Sees("ExamStart"));
        await player.Wait(0.6f);
        await player.Picture("exam");
        await player.SeeDriver();
        player.SkipToFinish();
        await player.UntilFocusOn("CloseLicence");
        await player.Wait(1.2f);
        await player.Picture("licence");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("MainMenu");
        await player.Wait(2.5f);
        await player.Picture("exam-result");
        player.Check("an exam offers no doubling", !player.Sees("DoubleReward"));
        player.Check("after the last lesson there is no next one", player.Sees("NextMission") == (exam < count) && Level.Mission == exam);
    }

    private static async Task Confirm(Player player, string focus)
    {
        await player.UntilFocusOn(focus);
        await player.Press(PadButton.South);
    }
}
