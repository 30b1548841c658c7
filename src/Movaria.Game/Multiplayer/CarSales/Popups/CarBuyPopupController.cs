/*
 * Shows the dialog in which a player buys a car that another one offers. Open stores the offer,
 * the seller's name and the callback, and Build makes the dialog from them, with figures from
 * CarSaleListingDisplayStatsResolver and the player's money at that moment. While it is open,
 * OnFrame watches the offer and closes the dialog once that is no longer current. The purchase
 * itself happens elsewhere: a buy button only closes the dialog and passes its intent to the
 * callback.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.States;
using Movaria.Game.Texts;

namespace Movaria.Game.Multiplayer.CarSales.Popups;

/// <summary>Shows a car on offer: what it can do, what it costs, and the two ways to have it.</summary>
internal sealed class CarBuyPopupController : CarSalePopup
{
    // At which a bar is full.
    private const int PowerBarMax = 1000,
        TorqueBarMax = 870,
        WeightBarMax = 2000;

    [Inject]
    private CarRigs _rigs;

    /// <summary>
    /// Null until the first Open, and kept after closing, which is why OnFrame asks for IsOpen as
    /// well.
    /// </summary>
    private SaleOffer? _offer;
    private string _seller = "";
    private Action<string> _confirmed = null!;

    /// <param name="confirmed">Gets one of <see cref="MultiplayerCarSalePurchaseIntent"/>, when this has closed.</param>
    public void Open(SaleOffer offer, string seller, Action<string> confirmed)
    {
        (_offer, _seller, _confirmed) = (offer, seller, confirmed);
        // The fields have to be set before this, because Build reads the offer without a null
        // check.
        Open();
    }

    // Nobody buys at a price that he hasn't seen.
    protected override void OnFrame()
    {
        // The pattern lets only an existing offer that has run out go on to the closing; a missing
        // one returns here, like a current one.
        if (!IsOpen || _offer is not { IsCurrent: false })
            return;
        Close();
        LevelManager.Instance.UI.Alive?.Notification.Show(Text("SALE_OVER"), isPositive: false);
    }

    protected override Element Build()
    {
        // Read once for each build: the buttons, the colour of the price and the missing sum all
        // follow from this one reading.
        var (price, money) = (_offer!.Price, GameEconomyManager.Instance.GetMoney());
        bool canAfford = MultiplayerCarSaleCurrencyTransfer.CanBuyerAffordSale(money, price);
        var cancel = new Button(Text("CANCEL_BUTTON")).Named("CancelPurchase").OnClick(Close);
        var dialog = new Dialog(
            Symbol.CarKey,
            Text("BUY_VEHICLE_TITLE"),
            "",
            cancel,
            Buy("BUY_AND_SEND_TO_GARAGE", MultiplayerCarSalePurchaseIntent.SendToGarage, ButtonKind.Secondary),
            Buy("BUY_AND_DRIVE", MultiplayerCarSalePurchaseIntent.Drive, ButtonKind.Primary)
        )
        {
            Width = 680,
            FirstFocus = cancel,
        };
        // Worked out from the offer with the rigs of this game. A figure of 0 or less is shown as
        // "--", and so is an empty drivetrain.
        var stats = CarSaleListingDisplayStatsResolver.Resolve(_offer, _rigs);
        string drivetrain = stats.Drivetrain.Trim().ToUpperInvariant();
        // The missing sum appears only if the money falls short: at a price of 12000 and with 9500
        // in hand it says 2500.
        dialog.Body.Holding(
            new Column(2)
            {
                new Label(NameOf(_offer.Variation), TypeScale.Heading).Shrinking(),
                new Label(Text("SALE_SELLER", _seller), TypeScale.Body, Palette.Mist).Wraps(),
            },
            new Row(Space.L)
            {
                Stat("POWER", stats.Power, PowerBarMax).Grows(),
                Stat("TORQUE", stats.Torque, TorqueBarMax).Grows(),
                Stat("WEIGHT", stats.Weight, WeightBarMax).Grows(),
                new Column(7)
                {
                    new Label(Text("SALE_DRIVE"), TypeScale.Label, Palette.Mist),
                    new Row(Space.S) { new Label(drivetrain.Length > 0 ? drivetrain : "--", TypeScale.Figure), new DrivetrainSign(drivetrain) }.Packs(
                        Align.Center
                    ),
                },
            },
            Sum(
                "VEHICLE_PRICE_FORMAT",
                price,
                canAfford ? Palette.Paper : Palette.Brake,
                canAfford ? null : $"{Text("NOT_ENOUGH_MONEY_LABEL")} {Text("SALE_TOO_DEAR", NumberFormatter.Format(price - money))}"
            )
        );
        return Overlay(dialog);

        // The intent serves as the button's name too. Closing comes first, so the callback finds
        // this popup gone and can open another.
        Button Buy(string key, string intent, ButtonKind kind) =>
            new Button(Text(key), kind) { Enabled = canAfford }
                .Named(intent)
                .OnClick(() =>
                {
                    Close();
                    _confirmed(intent);
                });
    }

    /// <summary>
    /// Gives an empty text for a variation that the catalogue doesn't know, and adds the name of
    /// the kit only if the car wears one.
    /// </summary>
    private static string NameOf(string variation) =>
        CarsManager.Instance.GetVariation(variation) is { } car ? $"{car.Design.FullName}{(car.Kit is { } kit ? $" {kit.Name}" : "")}" : "";

    /// <summary>
    /// The cast to float matters, as whole numbers would give 0 for every value below the most. A
    /// torque of 435 out of 870 fills half the bar, and a weight of 2400 out of 2000 is held at 1.
    /// </summary>
    private Column Stat(string name, int value, int most) =>
        new(7)
        {
            new Label(Text($"STAT_{name}"), TypeScale.Label, Palette.Mist).Shrinking(),
            new Row
            {
                new Label(value > 0 ? NumberFormatter.Format(value) : "--", TypeScale.Figure),
                new Label(Text($"STAT_{name}_UNIT"), TypeScale.Small, Palette.Mist).Gap(left: 5),
            }.Packs(Align.End),
            new DashMeter(Math.Clamp(value / (float)most, 0, 1)),
        };
}
