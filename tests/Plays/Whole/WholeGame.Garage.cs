using Movaria.Cars.Body;
using Movaria.Game.Economy;
using Movaria.Plays.Characters;
using Movaria.Plays.Garage;
using Movaria.Plays.LiveryStudio;
using Movaria.Plays.PhotoStudio;

namespace Movaria.Plays.Whole;

/// <summary>What he spends in the garage of all that the lessons have paid.</summary>
internal sealed partial class WholeGame
{
    private static async Task MakeCarHisOwn(Player player)
    {
        await player.Click("Garage");
        await player.UntilInGarageScreen();
        await player.Click("Customize");
        await Spend(player, "a turbo", async () =>
        {
            await player.Click("PerformanceTab");
            await player.Click("Turbo_Main_TitlePartUI");
            await player.Click("PerformanceUpgrade");
        });
        await Spend(player, "a decal", () => PutOnNumber(player));
        await player.Click("Back");
        await player.UntilInGarageScreen();

        await player.Click("CustomizeCharacter");
        await player.Until("the driver stands", () => player.Driver().Act == "StandingIdle", atMost: 60);
        await player.Click("Top");
        await player.Wait(1);
        await player.TryOn("Male_Top_Polo");
        await Spend(player, "a shirt", () => player.Click("TuningButton"));
        await player.PhotographScreen("dressing-room");
        await player.Click("Back");
        await player.UntilInGarageScreen();

        await player.EnterStudio();
        await player.Photograph("photograph");
        await player.Press(Key.Escape);
        await player.UntilBackInGarage();
        await player.Click("Back");
    }

    private static async Task PutOnNumber(Player player)
    {
        await player.OpenLiveryStudio();
        await player.Click("LIVERY_NUMBERS");
        await player.Click("Number_7");
        await player.Wait(1.2f);
        await player.Click(player.OnCar(LiveryView.Right, 1, 0.7f, 0));
        await player.Click("LayerConfirm");
        await player.PhotographScreen("livery");
    }

    private static async Task Spend(Player player, string on, Func<Task> buy)
    {
        int before = GameEconomyManager.Instance.GetMoney();
        await buy();
        player.Check($"he can pay for {on} with ${before}", GameEconomyManager.Instance.GetMoney() < before);
    }
}
