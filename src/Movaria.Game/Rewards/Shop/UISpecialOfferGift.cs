/*
 * Decides on the way into the main menu whether to offer a gift, and runs the offer from the popup
 * to the payment. Create in the notice checks the time, the configuration and the ads manager,
 * notes when the next offer is due and draws the amount. The popup closes itself on either answer;
 * agreeing plays the commercial, which ends in a payment or in a new popup with the same amount.
 */
using Movaria.Game.Ads;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Saving;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Shop;

/// <summary>Offers money for a commercial to players who come to the main menu, as seldom as commercials pay.</summary>
internal sealed class SpecialOffersManager() : MenuNotice(NoticePlace.Offers)
{
    public override Popup? Create(GameHost game, MainMenuScreen menu)
    {
        var (now, record) = (game.Get<InternetTime>().UtcNow, game.Get<PersistentDataManager>().GetDataHandler<AdsDataHandler>());
        // Leaving here changes nothing in the record, so the next call checks again.
        if (
            now < record.Data.NextOffer
            || !game.Get<InitializationHandler>().ShowSpecialOffers
            || game.World.Find<AdsManager>() is not { CanWatchAd: true, CanShowRewardedVideo: true } ads
        )
            return null;

        // Noted before the amount is drawn and whatever the player answers: declining, or a list
        // without prizes, also uses up this turn.
        record.SetNextOffer(now.AddMinutes(ads.GetAdInfo(AdLocation.MainScreen).Minutes));
        int amount = game.Get<Assets>().Get<ShopData>(ShopData.Address).GetRandomBonusPrize();
        return amount > 0 ? UISpecialOfferGift.Create(game, amount) : null;
    }
}

internal static class UISpecialOfferGift
{
    public static Popup Create(GameHost game, int rewardAmount)
    {
        var (root, strings) = (game.Get<UiRoot>(), game.Get<Strings>());
        Button skip = new Button(strings.Get("GARAGE_NOT_NOW")).Named("PopupNo"),
            watch = new Button(strings.Get("COMMERCIAL_WATCH"), ButtonKind.Primary, Symbol.Video).Named("PopupYes");
        // The focus starts on the refusal, so the commercial has to be chosen deliberately.
        var dialog = new Dialog(Symbol.Gift, strings.Get("OFFER_GIFT_TITLE"), strings.Get("OFFER_GIFT_MESSAGE"), skip, watch) { FirstFocus = skip };
        dialog.Body.Add(
            new Row(Space.L)
            {
                CurrencyLook.Money.Icon(84),
                new Label(NumberFormatter.Format(rewardAmount), TypeScale.FigureLarge, CurrencyLook.Money.Color),
            }.Packs(Align.Center, Justify.Center)
        );
        var popup = new Popup(dialog);
        skip.Clicked += () => root.Popups.Withdraw(popup);
        watch.Clicked += () =>
        {
            // Popups lie over panels, and so over the commercial.
            root.Popups.Withdraw(popup);
            // A click handler can't wait for the commercial, so the task runs on by itself.
            WatchRewardedVideo(game, rewardAmount).Forget();
        };
        return popup;
    }

    private static async Task WatchRewardedVideo(GameHost game, int rewardAmount)
    {
        if (game.World.Find<AdsManager>() is { } ads && await ads.ShowRewarded())
        {
            // If the payment is refused, there is nothing to save and no effect to show.
            if (!ads.PayForCommercial(CurrencyType.Soft, rewardAmount))
                return;

            PersistentDataManager.Instance.SaveData();
            game.Get<CurrencyEffectState>().PlayCurrencyEffect(CurrencyEffectType.Money);
        }
        else if (game.World.Find<MainMenuScreen>() is { IsOpen: true })
        {
            // A player who has left the commercial early is offered the gift again.
            game.Get<UiRoot>().Popups.Show(Create(game, rewardAmount));
        }
    }
}
