/*
 * Paints a car, then has a livery drawn on it by mouse, keys and gamepad in turn, all on the same
 * car and in the same studio. The money is noted once the paint is bought, so only layers count
 * towards the sum that is checked. After the studio is left, the stored JSON is read once and
 * serves as the yardstick twice: for a second game, and for the same car with another kit and
 * paint.
 */
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Garage.Drivers;
using Movaria.Game.Livery;
using Movaria.Game.States;
using Movaria.Plays.Cameras;
using Movaria.Plays.Looks;
using Movaria.Plays.Saving;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.LiveryStudio;

/// <summary>A racing livery, made as a player would: by mouse, then a little by keys and by gamepad alone. It stays on the car.</summary>
internal sealed class LiveryStudio : Play
{
    private static int Money => GameEconomyManager.Instance.GetMoney();

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<CustomizeOpening>();
        GameEconomyManager.Instance.AddMoney(20_000);
        await Paint(player, "Swatch4");
        await player.OpenLiveryStudio();
        int money = Money;

        await LiveryByMouse.Draw(player);
        await LiveryByKeys.Draw(player);
        await LiveryByPad.Draw(player);

        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        // Ids are priced one by one, so an id bought twice must be in the lists twice for the sum
        // to match.
        string[] bought = [.. LiveryByMouse.Bought, .. LiveryByKeys.Bought, .. LiveryByPad.Bought];
        player.Check(
            $"every new layer was paid for once: {money - Money} in all",
            money - Money == bought.Sum(id => GameEconomyManager.Instance.GetPriceData(id).Price)
        );
        string? livery = Stored(player.Game);
        await player.Show("garage");
        player.Check("the driver is back beside the car", player.Game.World.Find<GarageCharacterHolder>() is not null);
        await player.Drag(new(500, 300), new(1000, 300));
        await player.Show("garage-left");

        // The left side is awaited first, so the money it is compared with is read after the
        // second game has answered.
        player.Check("a second game finds the livery and the money", await player.InSecondGame(game => (Stored(game), Money)) == (livery, Money));
        await player.SetOff("veyle", DayTime.Day);
        await player.Drag(new(400, 300), new(760, 290), 0.8f);
        await player.Show("city");

        await player.Open<CustomizeOpening>();
        await player.Click("veyle_Bodykit_1");
        await Customize.Buy(player, "veyle_Bodykit_1", () => player.Click("TuningButton"));
        // The paint bought next is meant for the kit's car, so the spawner must be idle with that
        // variation active.
        await player.Until("the kit is on the stand", () => GarageCarSpawner.Instance is { IsBusy: false, ActiveCar.VariationId: "veyle_Bodykit_1" });
        await Paint(player, "Swatch0");
        await player.Show("other-kit-and-paint");
        await player.OpenLiveryStudio();
        player.Check("the livery is the same on another kit and paint", Stored(player.Game) == livery);
        await player.Show("opened-again");
    }

    /// <summary>
    /// Null means that nothing is stored for this car.
    /// </summary>
    private static string? Stored(GameHost game) => game.Get<LiveryPersistence>().TryLoadJson("veyle", out string? json) ? json : null;

    private static async Task Paint(Player player, string colour)
    {
        await player.Click(PAINT_ANCHOR);
        await player.Click(colour);
        await Customize.Buy(player, PAINT_BODY_ANCHOR, () => player.Click("TuningButton"));
    }
}
