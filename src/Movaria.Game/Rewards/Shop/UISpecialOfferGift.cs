using Movaria.Game.Ads;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Popups;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Online;
using Movaria.Game.Saving;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Shop;

/// <summary>
/// Offers money for a commercial to players who come to the main menu: once for each visit to the garage, and not before
/// commercials pay again.
/// </summary>
internal sealed class SpecialOffersManager() : MenuNotice(NoticePlace.Offers)
{
    private MainMenuScreen? _enqueuedOn;

    public override bool Asks => true;

    public override Popup? Create(GameHost game, MainMenuScreen menu)
    {
        if (_enqueuedOn == menu || !game.Get<InitializationHandler>().ShowSpecialOffers)
            return null;
        _enqueuedOn = menu;
        int amount = game.Get<Assets>().Get<ShopData>(ShopData.Address).GetRandomBonusPrize();
        return amount > 0 && game.World.Find<AdsManager>() is { CanWatchAd: true, CanShowRewardedVideo: true }
            ? UISpecialOfferGift.Create(game, amount)
            : null;
    }
}

internal static class UISpecialOfferGift
{
    public static Popup Create(GameHost game, int rewardAmount)
    {
        var (root, strings) = (game.Get<UiRoot>(), game.Get<Strings>());
        Button skip = new Button(strings.Get("GARAGE_NOT_NOW")).Named("PopupNo"),
            watch = new Button(strings.Get("COMMERCIAL_WATCH"), ButtonKind.Primary, Symbol.Video).Named("PopupYes");
        var dialog = new Dialog(Symbol.Gift, strings.Get("OFFER_GIFT_TITLE"), strings.Get("OFFER_GIFT_MESSAGE"), skip, watch);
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
            WatchRewardedVideo(game, rewardAmount).Forget();
        };
        return popup;
    }

    private static async Task WatchRewardedVideo(GameHost game, int rewardAmount)
    {
        if (game.World.Find<AdsManager>() is { } ads && await ads.ShowRewarded())
        {
            if (!ads.PayForCommercial(CurrencyType.Soft, rewardAmount))
                return;

            PersistentDataManager.Instance.SaveData();
            game.Get<CurrencyEffectState>().PlayCurrencyEffect(CurrencyEffectType.Money);
        }
        else if (game.World.Find<MainMenuScreen>() is { IsOpen: true })
        {
            // Who has left the commercial early can still have the gift.
            game.Get<UiRoot>().Popups.Show(Create(game, rewardAmount));
        }
    }
}
