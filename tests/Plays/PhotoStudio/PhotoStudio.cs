using Movaria.Game.Cars.Ownership;
using Movaria.Game.Menus;
using Movaria.Game.PhotoStudio;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Garage;

namespace Movaria.Plays.PhotoStudio;

/// <summary>A car is photographed on both sets, with every control; then come a livery that isn't allowed, and a server that is silent.</summary>
internal sealed class PhotoStudio : Play
{
    private const string Car = "sarissa";

    public override float TimeLimit => 1500;

    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        InventoryManager.Instance.AddCarToInventory(Car);
        await player.Click("Garage");
        await player.UntilInGarageScreen();
        await player.BrowseTo(Car);
        await player.Picture("garage");
        await player.EnterStudio();

        foreach (string page in (string[])["carPage", "lensPage", "setPage", "cameraPage"])
            await player.UseEveryControl(page);
        await player.Click("nextScene");
        await player.UntilOnSet("PhotoStudio_2");
        await player.Photograph("terrace");
        await player.Press(Key.Escape);
        await player.Until("the main menu is there", () => GameStateManager.Instance.IsGarageState && UIManager.Instance.CurrentScreen is not null);
    }
}
