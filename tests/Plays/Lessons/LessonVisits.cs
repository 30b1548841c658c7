using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Menus;
using Movaria.Game.States;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Lessons;

internal sealed class LessonChoiceVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        foreach (var (index, stars) in ((int[])[3, 2, 3, 1, 3, 3]).Index())
            ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, LevelManager.DEFAULT_MAP_NAME, new(index, stars));
        // Enough to open vans.
        for (int index = 0; index < 6; index++)
            ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, "outsideGermany", new(index, 3));
        await player.Click("Singleplayer");
        await player.Click("Missions");
        await look("vehicle-types");
        await player.Click("CarLessons");
        await player.Until("the route is on the map", () => player.Sees("RouteMap"), atMost: 120);
        await player.Wait(0.5f);
        await look("lessons");
        await player.Click("Lesson1");
        for (int number = 1, count = player.Game.Get<MissionsCatalog>().CarLessons.Count; number <= count; number++)
        {
            // By keys, which also lead to what the list has to scroll to.
            if (number > 1)
                await player.Press(Key.Down);
            await player.UntilFocusOn($"Lesson{number}");
            await player.Wait(0.1f);
            player.CheckTexts($"lesson {number}");
        }

        await player.Wait(0.5f);
        await look("lessons-exam");
        for (int screen = 0; screen < 3; screen++)
        {
            await player.Click("Back");
            await player.Wait(Tempo.Panel.Seconds);
        }
    }
}

/// <summary>The panels are opened directly, over a lesson that goes on behind them.</summary>
internal sealed class LessonResultVisit : ScreenVisit
{
    public override Opening Opening => new LessonOpening { Number = 2 };

    public override async Task Walk(Player player, Func<string, Task> look)
    {
        var (world, run) = (player.Game.World, MissionManager.Instance);
        if (run.InMission)
        {
            run.RewardPlayerCreditsValue(20, "SEATBELT_REWARD");
            run.RewardPlayerCreditsValue(20, "BLINKER_REWARD");
            run.RewardPlayerCreditsValue(20, "BLINKER_REWARD");
            player.MakeMistakes("BLINKER_PENALTY", "SPEED_LIMIT_PENALTY", "STOP_SIGN");
            player.SkipToFinish();
        }

        var result = world.Find<UIMissionComplete>()!;
        result.Show();
        await player.UntilFocusOn("NextMission");
        await look("result");
        await player.Click("MissionList");
        await player.Until("the route is on the map", () => player.Sees("RouteMap"), atMost: 120);
        await look("result-lessons");
        await player.Click("Back");
        result.Close();

        await Visit(world.Find<NormalMissionFailedPanel>()!, "failed");
        await Visit(world.Find<UIDriversLicense>()!, "licence");
        await Visit(world.Find<VoucherPopup>()!, "voucher");
        await Visit(world.Find<NextMissionCustomCarPopup>()!, "special-car");

        async Task Visit(BasePanel panel, string name)
        {
            panel.Open();
            await player.Wait(0.8f);
            await look(name);
            panel.Close();
            await player.Wait(Tempo.Panel.Seconds);
        }
    }
}
