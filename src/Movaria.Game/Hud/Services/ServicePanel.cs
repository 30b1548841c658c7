using Movaria.Game.Audio;
using Movaria.Game.Economy;
using Movaria.Game.Hud.Instruments;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Online;
using Movaria.Game.Texts;

namespace Movaria.Game.Hud.Services;

/// <summary>Something to buy for the car.</summary>
/// <param name="Name">The name of the button. With "SERVICE_" before it, it is the key of the title.</param>
/// <param name="Condition">How the car stands now, from 0 (bad) to 1.</param>
/// <param name="Item">What the spending is reported as; null for no report.</param>
public sealed record ServiceOffer(string Name, Symbol Symbol, int Cost, float Condition, string Sound, string? Item, Action Perform)
{
    public bool IsOfUse => Condition < 1;
}

/// <summary>A panel that sells services for the car, one card for each.</summary>
public abstract class ServicePanel : BasePanel, IPopup
{
    [Inject]
    private IRewardedVideo? _videos;

    /// <summary>Whether the player has the same for nothing in his garage.</summary>
    protected virtual bool IsFreeInGarage => false;

    /// <summary>Whether the service can do anything now. It is asked before the player spends money or time.</summary>
    protected virtual bool IsPossible => true;

    public void CloseOnBlack() => Close();

    /// <param name="highlighted">The offer that this place is for.</param>
    protected Element Frame(string titleKey, ServiceOffer highlighted, params ServiceOffer[] offers)
    {
        var body = new Column(20)
        {
            Heading(titleKey),
            new Row(Space.M).Holding([.. offers.Select(offer => Card(offer, offer == highlighted && offer.IsOfUse))]),
            WayOut("SERVICE_CLOSE"),
        };
        var frame = new Panel(PanelLook.Solid) { Shadow = true }.Holding(body);
        return Overlay(frame.Pad(Space.Xl, 28, Space.Xl, 20).Wide(offers.Length > 1 ? 600 : 420).Pin(Anchor.Center).EnterFrom(0, 24));
    }

    /// <summary>The title, and how much money the player has.</summary>
    protected Element Heading(string titleKey)
    {
        var heading = new Row(Space.S)
        {
            new Label(Text(titleKey), TypeScale.Title).Shrinking().Grows(),
            CurrencyLook.Money.Symbol.Icon(22, CurrencyLook.Money.Color),
            new Label(NumberFormatter.Format(GameEconomyManager.Instance.GetMoney()), TypeScale.Figure),
        };
        return heading.Packs(Align.Center);
    }

    /// <summary>
    /// Has the focus: whoever presses a key too often, as the handbrake of a gamepad on stopping here, pays for nothing.
    /// </summary>
    protected Button WayOut(string textKey) => Focused(new Button(Text(textKey), ButtonKind.Quiet).Named("CloseService").OnClick(Close));

    private Element Card(ServiceOffer offer, bool isHighlighted)
    {
        var color = ResourceMeter.ColorOf(offer.Condition);
        var pay = new Button(
            NumberFormatter.Format(offer.Cost),
            isHighlighted ? ButtonKind.Primary : ButtonKind.Secondary,
            CurrencyLook.Money.Symbol
        );
        var state = new Row(Space.S)
        {
            new Label(Text($"SERVICE_{offer.Name.ToUpperInvariant()}_STATE"), TypeScale.Small, Palette.Mist).Grows(),
            new Label($"{MathF.Floor(offer.Condition * 100)} %", TypeScale.BodyStrong, color),
        };
        var card = new Column(12)
        {
            offer.Symbol.Icon(52, isHighlighted ? Palette.Signal : Palette.Paper).Aligned(Align.Center),
            new Label(Text($"SERVICE_{offer.Name.ToUpperInvariant()}"), TypeScale.Heading).Centered().Shrinking(),
            new Column(Space.Xs) { state.Packs(Align.Center), new ProgressBar(offer.Condition, color) },
            pay.Named(offer.Name).Disabled(!offer.IsOfUse).OnClick(() => Buy(offer)).Gap(top: Space.S),
        };
        return new Panel(PanelLook.Veil).Holding(card.Holding(ForCommercial(offer))).Pad(20).Grows();
    }

    /// <summary>Gives the same for watching a commercial; hidden while there is none.</summary>
    protected Button ForCommercial(ServiceOffer offer)
    {
        var watch = new Button(Text("PRICE_FREE"), ButtonKind.Quiet, Symbol.Video)
            .Named($"{offer.Name}ForCommercial")
            .Hint(Text("COMMERCIAL_WATCH"))
            .Disabled(!offer.IsOfUse)
            .OnClick(() => WatchFor(offer).Forget());
        watch.Visible = _videos?.IsLoaded == true;
        return watch;
    }

    /// <returns>False if nothing was sold.</returns>
    protected bool Buy(ServiceOffer offer)
    {
        if (!MaySell())
            return false;
        var economy = GameEconomyManager.Instance;
        if (economy.GetMoney() < offer.Cost)
        {
            string message = Text("NOT_ENOUGH_MONEY_LABEL") + (IsFreeInGarage ? $"\n{Text("SERVICE_FREE_IN_GARAGE")}" : "");
            UIManager.ShowPopup(PopupNames.OneButton, null, "WARNING_TITLE", message, "OK_BUTTON");
            return false;
        }

        offer.Perform();
        economy.RemoveMoney(offer.Cost);
        if (offer.Item is { } item)
            AnalyticsEventsHandler.LogSpendVirtualCurrencyEvent(
                AnalyticsKeywords.Sink.MISC,
                item,
                AnalyticsKeywords.SOFT_CURRENCY,
                offer.Cost,
                $"car_{item}",
                $"car_{item}_sub"
            );
        Finish(offer);
        return true;
    }

    private async Task WatchFor(ServiceOffer offer)
    {
        if (!MaySell() || !await _videos!.Show() || !IsOpen)
            return;
        offer.Perform();
        Finish(offer);
    }

    private bool MaySell()
    {
        if (!IsPossible)
            Close();
        return IsOpen;
    }

    private void Finish(ServiceOffer offer)
    {
        AudioManager.InstanceOrNull?.Play(new AudioElement(AudioCategoryID.InteractionSFX, offer.Sound));
        Close();
    }
}
