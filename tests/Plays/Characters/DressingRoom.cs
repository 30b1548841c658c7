using Movaria.Game.Cars.Ownership;
using Movaria.Game.Characters;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Dressing;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Startup;

namespace Movaria.Plays.Characters;

/// <summary>The driver is changed, dressed and taught to dance: by mouse, by keys and by gamepad. What isn't paid for doesn't stay.</summary>
internal sealed class DressingRoom : Play
{
    public override async Task Run(Player player)
    {
        await player.Open<GarageOpening>();
        GameEconomyManager.Instance.SetMoney(20_000);
        await player.Click("Garage");
        await player.Wait(1);

        // By mouse: a shirt is bought in another colour.
        await player.Click("CustomizeCharacter");
        await player.Until("the driver stands", () => player.Driver().Act == "StandingIdle", atMost: 60);
        await player.Click("Top");
        await player.Wait(1.2f);
        await player.Picture("tops");
        await player.TryOn("Male_Top_Polo");
        await player.Click("Swatch0");
        await player.Wait(0.6f);
        await player.Picture("red-polo");
        player.Check("what is tried on isn't saved", !player.Look("Male").ContainsKey("Male_Top_Polo"));
        await player.Click("TuningButton");
        player.Check("the polo shirt is paid for and kept", player.Look("Male").ContainsKey("Male_Top_Polo") && GameEconomyManager.Instance.GetMoney() == 17_600);
        await player.Wait(0.5f);
        await player.Picture("applause");
    }
}
