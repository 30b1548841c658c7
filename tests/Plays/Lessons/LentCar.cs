using Movaria.Game.Cars.Ownership;
using Movaria.Game.Economy;
using Movaria.Game.Lessons;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Results;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Plays.Garage;

namespace Movaria.Plays.Lessons;

/// <summary>A lesson lends a car: it is announced, marked in the list, driven without the garage, and earns a voucher once.</summary>
internal sealed class LentCar : Play
{
    private const string Map = "outsideGermany",
        Bus = "metroline",
        Lent = "cantara-67";

    private static int Vouchers => GameEconomyManager.Instance.GetVoucherCount();

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 0.04f;
        await new LessonOpening { Map = Map, Number = 2 }.Open(player.Game);
        string own = player.Car.Design.Id;
        ProgressionMissionManager.Instance.AddMissionInfo(VehicleType.Car, Map, new(0, 3));
        await player.GetReadyForLesson();
        player.SkipToFinish();
        await player.UntilFocusOn("NextMission");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("PopupYes");
        await player.Picture("announced");
        await player.Click("PopupNo");
        await player.Wait(0.5f);
        await player.Click("MainMenu");
        await player.Until("the garage is there", () => GameStateManager.Instance.IsGarageState && player.Sees("Singleplayer"), atMost: 60);
        await player.Wait(1);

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

        // Whatever he has selected: the lesson brings its own.
        InventoryManager.Instance.AddCarToInventory(Bus);
        PersistentDataManager.Instance.GetDataHandler<ProgressDataHandler>().SelectCar(Bus);
        await player.Click("Lesson3");
        await player.Wait(1);
        await player.Picture("in-the-list");
        await player.Click("Play");
        await player.Until("no garage comes between", () => MissionManager.InstanceOrNull is { InMission: true }, atMost: 60);
        player.Check("it is driven in the lent car", player.Car.Design.Id == Lent && LevelManager.Instance.SelectedCarName() == Lent && own != Lent);
        await player.GetReadyForLesson();
        await player.Wait(1);
        await player.Picture("lent");

        int vouchers = Vouchers;
        player.SkipToFinish();
        await player.Until("the voucher is shown", () => player.Game.World.Find<VoucherPopup>()!.IsOpen, atMost: 20);
        await player.UntilFocusOn("PopupYes");
        await player.Picture("voucher");
        await player.Press(Key.Enter);
        await player.UntilFocusOn("NextMission");
        player.Check("it is the player's", Vouchers == vouchers + 1);

        // In the bus he can neither go on nor try again.
        await player.Click("NextMission");
        await player.Click("PopupNo");
        await player.Wait(0.5f);
        await player.Click("RestartMission");
        await player.Wait(0.5f);
        await player.Picture("refused");
        await player.Click("PopupYes");
        await player.UntilInGarageScreen();
        await player.BrowseTo(own);
        await player.Click("GarageMain");
        await player.Until("the lesson begins", () => MissionManager.InstanceOrNull is { InMission: true }, atMost: 60);
        await player.GetReadyForLesson();
        player.Check("now he drives his own car", player.Car.Design.Id == own);
        player.SkipToFinish();
        await player.UntilFocusOn("NextMission");
        player.Check("and earns no other voucher", Vouchers == vouchers + 1);
    }
}
