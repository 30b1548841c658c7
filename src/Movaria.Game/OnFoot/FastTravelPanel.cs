using Movaria.Game.Hud.Services;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Online;
using Movaria.Game.Texts;

namespace Movaria.Game.OnFoot;

/// <summary>Offers a player who is far from the car a taxi back into it.</summary>
public sealed class FastTravelPanel : ServicePanel
{
    public const int TRAVEL_COST = 1000;

    /// <summary>A car that is changing hands at this moment can't be reached for any money.</summary>
    protected override bool IsPossible => Object.GetRequired<FreeRideEnterExit>().MayGetIn?.Invoke() != false;

    protected override Element Build()
    {
        var offer = new ServiceOffer("Travel", Symbol.CarDoor, TRAVEL_COST, Condition: 0, "interface/confirm", Item: null, Travel);
        var pay = new Button(NumberFormatter.Format(TRAVEL_COST), ButtonKind.Primary, CurrencyLook.Money.Symbol)
            .Named("Travel")
            .OnClick(() => Pay(offer));
        var body = new Column(20)
        {
            Heading("FAST_TRAVEL"),
            new Label(Text("FAST_TRAVEL_NOTE"), TypeScale.Body, Palette.Fog).Wraps(),
            pay,
            ForCommercial(offer),
            WayOut("FAST_TRAVEL_WALK"),
        };
        return Overlay(
            new Panel(PanelLook.Solid) { Shadow = true }
                .Holding(body)
                .Pad(Space.Xl, 28, Space.Xl, 20)
                .Wide(540)
                .Pin(Anchor.Center)
                .EnterFrom(0, 24)
        );
    }

    private void Travel() => Object.GetRequired<FreeRideEnterExit>().Press(bypassDistanceCheck: true);

    private void Pay(ServiceOffer offer)
    {
        if (!Buy(offer))
            return;
        AnalyticsEventsHandler.LogSpendVirtualCurrencyEvent(
            AnalyticsKeywords.Sink.MISC,
            AnalyticsKeywords.Sink.TELEPORT,
            AnalyticsKeywords.SOFT_CURRENCY,
            TRAVEL_COST,
            AnalyticsKeywords.Sink.TELEPORT_CATEGORY,
            AnalyticsKeywords.Sink.TELEPORT_SUBCATEGORY,
            logCarId: false
        );
    }
}
