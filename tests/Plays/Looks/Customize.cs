/*
 * Customizes one car in four steps, by mouse, keys and gamepad, then drives it and looks for it in
 * a second game. The steps share the car, the money and the focus, and each starts on the screen
 * as the one before left it, so their order matters. Looks are compared as serialised strings. The
 * purchase check, the look and the pair of look and money are also there for other plays to use.
 */
using System.Text.Json;
using Movaria.Game.Economy;
using Movaria.Game.Garage;
using Movaria.Game.Looks;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Plays.Driving;
using Movaria.Plays.Saving;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.Looks;

/// <summary>A car is made the player's own by mouse, keys and gamepad, driven, and found again by a second game.</summary>
internal sealed class Customize : Play
{
    private static int Money => GameEconomyManager.Instance.GetMoney();

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 30f;
        await player.Open<CustomizeOpening>();
        GameEconomyManager.Instance.AddMoney(20_000);

        await LeaveWithoutBuying(player);
        await PaintAndKitByMouse(player);
        await RimsByKeys(player);
        await SpoilerAndPlateByPad(player);

        await player.Click("Back");
        await Show(player, "finished");
        string look = LookOf(player.Game);
        // Look and money are noted before the proving ground is opened, so they also show whether
        // anything changed on the way there.
        int money = Money;
        await player.Open<ProvingGround>();
        player.Check("the car on the road is the one from the stand", LookOf(player.Game) == look);
        await player.GetReadyToDrive();
        player.Work(steering: 0, throttle: 0.5f, brake: 0);
        await player.Wait(2);
        await player.Picture("driving");

        player.Check("a second game has the same car and the same money", await player.InSecondGame(LookAndMoneyOf) == (look, money));
    }

    private static async Task LeaveWithoutBuying(Player player)
    {
        // A string and a number, both compared by value: the pair still holds the old state when
        // the car has changed.
        var before = (LookOf(player.Game), Money);
        await player.Click(PAINT_ANCHOR);
        await player.Click("Swatch3");
        player.Check("a colour shows at once", LookOf(player.Game) != before.Item1);
        await player.Click(SPOILER_ANCHOR);
        await player.Click("Spoiler_ducktail");
        await player.Click("CarbonFiber");
        await Show(player, "carbon");
        await player.Click("Back");
        player.Check("leaving without buying keeps nothing and costs nothing", (LookOf(player.Game), Money) == before);
        // Leaving has closed the screen, so it is entered anew for the next step.
        await player.Click("Garage");
        await player.Click("Customize");
    }

    private static async Task PaintAndKitByMouse(Player player)
    {
        await player.Click("veyle_Bodykit_1");
        await Show(player, "kit");
        await Buy(player, "veyle_Bodykit_1", () => player.Click("TuningButton"));
        // Paint is chosen next, and it must land on the car with the kit, not on the one that is
        // being replaced.
        await player.Until("the kit is on the stand", () => GarageCarSpawner.Instance is { IsBusy: false, ActiveCar.VariationId: "veyle_Bodykit_1" });

        await player.Click(PAINT_ANCHOR);
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click(player.PlaceIn(player.Find("HueCircle")!, 0.92f, 0.3f));
        await player.Drag(player.PlaceIn(player.Find("SaturationAndValue")!), player.PlaceIn(player.Find("SaturationAndValue")!, 0.9f, -0.3f));
        await Show(player, "paint");
        await Buy(player, PAINT_BODY_ANCHOR, () => player.Click("TuningButton"));
        await player.Click(PAINT_WINDSHIELD_ANCHOR);
        // Tried on for the picture only; no purchase follows.
        await player.Click("Swatch5");
        await Show(player, "windows");
    }

    /// <summary>
    /// The presses are a fixed path that starts from the focus the mouse steps leave behind.
    /// Adding, removing or reordering controls on the screen, or changing the steps before, sends
    /// them elsewhere.
    /// </summary>
    private static async Task RimsByKeys(Player player)
    {
        await player.Press(Key.Tab);
        await Press(
            player,
            Key.Escape,
            Key.Down,
            Key.Enter,
            Key.Right,
            Key.Right,
            Key.Right,
            Key.Right,
            Key.Enter,
            Key.Up,
            Key.Up,
            Key.Right,
            Key.Right,
            Key.Right,
            Key.Down
        );
        await Show(player, "rims");
        // The arrows choose the rim by its place, not by its name, so its id is read from the car.
        // This happens before the purchase, as arguments are evaluated first.
        await Buy(player, Car(player.Game).MappedAnchors[RIM_ANCHOR].Part.Id, () => player.Press(Key.Enter));
        player.Check("the rims have grown", Car(player.Game).Looks.Design.Parts.RimSize > 0.5f);

        await Press(
            player,
            Key.Escape,
            Key.Up,
            Key.Enter,
            Key.Right,
            Key.Enter,
            Key.Up,
            Key.Right,
            Key.Right,
            Key.Enter,
            Key.Down,
            Key.Down,
            Key.Enter,
            Key.Left,
            Key.Down,
            Key.Enter,
            Key.Down,
            Key.Enter
        );
        await Show(player, "rim-paint");
        await Buy(player, PAINT_RIM_ANCHOR, () => player.Press(Key.Enter));
    }

    private static async Task SpoilerAndPlateByPad(Player player)
    {
        await OpenByPad(player, SPOILER_ANCHOR);
        await Press(player, PadButton.Right, PadButton.Right, PadButton.Right, PadButton.Right, PadButton.South, PadButton.Up);
        await Show(player, "spoiler");
        // As with the rims, the part is asked of the car, because the pad has chosen it by
        // position.
        await Buy(player, Car(player.Game).MappedAnchors[SPOILER_ANCHOR].Part.Id, () => player.Press(PadButton.South));

        var (economy, money) = (GameEconomyManager.Instance, Money);
        // Exactly as many vouchers as one upgrade takes, so none may be left afterwards and the
        // money noted above must be untouched.
        for (int voucher = 0; voucher < GameEconomyManager.VouchersPerUpgrade; voucher++)
            economy.AddVoucher();
        await Press(player, PadButton.Right, PadButton.South, PadButton.Up, PadButton.Up);
        await Show(player, "vouchers");
        await player.Press(PadButton.South);
        player.Check("vouchers pay for another spoiler", (economy.GetVoucherCount(), Money) == (0, money) && !player.Sees("TuningButton"));

        await OpenByPad(player, LICENSE_PLATE_ANCHOR);
        await Press(player, Key.Backspace, Key.Backspace, Key.Backspace, Key.Backspace);
        // The lower-case letter and the percent sign must not show: the text expected below has
        // neither.
        await player.Type("e% 2");
        await Press(player, PadButton.Down, PadButton.Down, PadButton.Down, PadButton.Down, PadButton.Down);
        await Show(player, "plate");
        await player.Press(PadButton.South);
        await Buy(player, "License_Plate", () => player.Press(PadButton.South));
        player.Check("the plate takes only what it can show", Car(player.Game).VehiclePlateController.ShownText == "MOVE 27");
    }

    private static async Task OpenByPad(Player player, string category)
    {
        await player.Press(PadButton.East);
        // A focused control that isn't a part button gives null, which differs from the category,
        // so the search moves on. The limit of 15 ends it where the category can't be reached.
        for (int i = 0; i < 15 && (player.Game.Get<UiRoot>().Focus.Current as CarPartButton)?.AnchorId != category; i++)
            await player.Press(PadButton.Down);
        await player.Press(PadButton.South);
    }

    /// <summary>
    /// Expects the item to be tried on already, so that the press given does the buying. The price
    /// is taken from the difference in money: 5,000 before and 4,200 after makes 800, which must
    /// equal the listed price. A difference of zero fails, so a free item can't be checked this
    /// way. The buy button must be gone as well.
    /// </summary>
    internal static async Task Buy(Player player, string item, Func<Task> press)
    {
        int before = Money;
        await press();
        player.Check(
            $"{item} is paid for, and offered no more",
            before - Money is > 0 and var paid && paid == GameEconomyManager.Instance.GetPriceData(item).Price && !player.Sees("TuningButton")
        );
    }

    private static async Task Press(Player player, params Enum[] presses)
    {
        // Keys and pad buttons may be mixed in one call. Whatever isn't a key is unboxed as a pad
        // button, so a value of a third enum throws.
        foreach (var press in presses)
            await (press is Key key ? player.Press(key) : player.Press((PadButton)press));
    }

    private static async Task Show(Player player, string picture)
    {
        await player.Wait(1.2f);
        await player.Picture(picture);
    }

    private static BaseCustomizableVehicle Car(GameHost game) => game.Get<VehicleTuningController>().CurrentVehicle!;

    /// <summary>
    /// The look comes from the game passed in, but the money from the current economy manager, so
    /// call it while that game is the one running.
    /// </summary>
    internal static (string Look, int Money) LookAndMoneyOf(GameHost game) => (LookOf(game), Money);

    /// <summary>
    /// One string holds all that is compared, so two looks are equal when their JSON is. A new kind
    /// of change to a car has to be added to the array, or the checks won't notice it.
    /// </summary>
    internal static string LookOf(GameHost game)
    {
        var car = Car(game);
        object[] look =
        [
            car.VariationId,
            car.Looks.Lower,
            car.Looks.Design.Parts,
            car.VehiclePaintController.GetCarPaintData(),
            car.VehiclePlateController.ShownText!,
        ];
        // Without this option the serialiser leaves out public fields, and differences in them
        // would go unseen.
        return JsonSerializer.Serialize(look, new JsonSerializerOptions { IncludeFields = true });
    }
}
