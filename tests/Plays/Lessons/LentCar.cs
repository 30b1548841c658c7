using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Loading;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Driving;

namespace Movaria.Plays.Lessons;

/// <summary>A lesson lends a car: it is announced, marked in the list, driven without the garage, and earns a voucher once.</summary>
internal sealed class LentCar : Play
{
    private const string Map = "Highway_USA";

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await player.Open<GarageOpening>();
        ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, Map, new(0, 3));
        await player.Click("Singleplayer");
        await player.Wait(1);
        await player.Click("Missions");
        await player.Wait(1);
        if (player.Sees("CarLessons"))
            await player.Click("CarLessons");
        await player.Wait(0.5f);
        for (int maps = 0; maps < 8 && !player.Sees("SpecialCar"); maps++)
        {
            await player.Click("NextMap");
            await player.Wait(0.5f);
        }

        await player.Click("Lesson2");
        await player.Wait(1);
        await player.Picture("in-the-list");
        player.Check("the garage isn't needed", player.Sees("Drive") && !player.Sees("Select"));

        await new LessonOpening { Map = Map }.Open(player.Game);
        string own = player.Car.Design.Id;
        await player.GetReadyForLesson();
        player.SkipToFinish();
        await player.UntilFocusOn("NextMission");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("PopupYes");
        await player.Picture("announced");
        await player.Press(Key.Enter);
        await player.Until("the next lesson is there", () => LevelManager.Instance.GameStateConfiguration.Mission == 2 && MissionManager.Instance.InMission, atMost: 60);
        player.Check("it is driven in the lent car", player.Car.Design.Id == "skim-sol" && own != "skim-sol");
        await player.GetReadyForLesson();
        await player.Wait(1);
        await player.Picture("lent");

        int vouchers = GameEconomyManager.Instance.GetVoucherCount();
        player.SkipToFinish();
        await player.Until("the voucher is shown", () => player.Game.World.Find<VoucherPopup>()!.IsOpen, atMost: 20);
        await player.UntilFocusOn("PopupYes");
        await player.Picture("voucher");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("NextMission");
        player.Check("it is the player's", GameEconomyManager.Instance.GetVoucherCount() == vouchers + 1);

        await SceneLoaderManager.HotReloadMission();
        await player.GetReadyForLesson();
        player.Check("now he drives his own car", player.Car.Design.Id == own);
        player.SkipToFinish();
        await player.UntilFocusOn("NextMission");
        player.Check("and earns no other voucher", GameEconomyManager.Instance.GetVoucherCount() == vouchers + 1);
    }
}
