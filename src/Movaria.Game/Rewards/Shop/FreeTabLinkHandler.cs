/*
 * Builds the cards for free rewards: one pays money for a commercial and is there only if an ads
 * manager is alive at construction, the others pay coins once for each remote page that can be
 * opened. A ticker keeps the commercial's button in step with the waiting time, while the page
 * cards change only on a click. Both kinds pay first and then call the fly callback passed in by
 * the owner.
 */
using Movaria.Game.Ads;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Online;
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Shop;

/// <summary>What costs nothing: money for a commercial, and coins for the first visit to each of our pages.</summary>
internal sealed class FreeTabLinkHandler : Element, ITicker
{
    private const int WATCH_AD_MONEY = 200,
        FOLLOW_COINS = 5;

    private readonly GameHost _game;
    private readonly Action<CurrencyType, Element> _fly;
    private readonly Strings _strings;
    private readonly AdsManager? _ads;
    private readonly Button _watch;
    /// <summary>
    /// Starts at -1 so that the first Tick sets the text even when 0 seconds are left.
    /// </summary>
    private int _shownSeconds = -1;

    public FreeTabLinkHandler(GameHost game, Strings strings, Action<CurrencyType, Element> fly)
    {
        (_game, _strings, _fly, _ads) = (game, strings, fly, game.World.Find<AdsManager>());
        _watch = new Button("", ButtonKind.Primary, Symbol.Video).Named("FreeMoney").OnClick(WatchAd);
        var grid = Grid.Tiles(3, Space.L);
        if (_ads.IsAlive)
            grid.Add(Card(CurrencyLook.Money, Amount(CurrencyLook.Money, WATCH_AD_MONEY), strings.Get("SHOP_FREE_MONEY"), _watch));
        foreach (var page in game.Get<RemoteLinks>().Pages.Where(page => Links.CanOpen(page.Url)))
            grid.Add(Follow(page));
        Add(new ScrollView { grid });
        // The button was made with an empty text; this fills it in before the ticker runs.
        Tick(0);
    }

    /// <summary>Shows when the next commercial pays.</summary>
    public bool Tick(float seconds)
    {
        if (_ads.Alive is not { } ads)
            return false;
        // The cast drops fractions: with 0.6 seconds to go this is already 0, and the text invites
        // the player to watch.
        int left = ads.CanWatchAd ? 0 : (int)ads.GetMainScreenAdTimespan.TotalSeconds;
        _watch.Enabled = left == 0 && ads.CanShowRewardedVideo;
        if (left != _shownSeconds)
            _watch.Text = left == 0 ? _strings.Get("COMMERCIAL_WATCH") : TimeFormatter.Duration(left);
        _shownSeconds = left;
        return Root is not null;
    }

    protected override void OnAttached() => Root!.AddTicker(this);

    private static Label Amount(CurrencyLook look, int amount) =>
        new Label(NumberFormatter.Signed(amount), TypeScale.FigureMedium, look.Color).Centered();

    private static ShopCard Card(CurrencyLook look, Element amount, string note, Button get) =>
        new ShopCard(look.Icon(84), amount, note, get).High(340);

    private void WatchAd() =>
        _ads.Alive?.ShowRewardedVideo(() =>
        {
            // The commercial may end after the page has been closed. The money is paid all the
            // same, but nothing flies without a root.
            if (_ads.Alive?.PayForCommercial(CurrencyType.Soft, WATCH_AD_MONEY) == true && Root is not null)
                _fly(CurrencyType.Soft, _watch);
        });

    private ShopCard Follow(PageLink page)
    {
        // The key holds the page's Id, so each page pays separately, and a page given a new Id
        // could pay again.
        var (economy, gift) = (GameEconomyManager.Instance, $"Followed_{page.Id}");
        var (amount, taken) = (Amount(CurrencyLook.Coins, FOLLOW_COINS), Symbol.CheckBold.Icon(40, Palette.Go));
        ShowWhetherTaken();
        var open = new Button(page.Name, ButtonKind.Secondary, Symbol.AccountGroup).Named($"Follow {page.Id}");
        open.Clicked += () =>
        {
            _game.Get<Links>().Open(page.Url);
            // The page opens on every click, but coins follow only when TakeGift accepts the key.
            if (!economy.TakeGift(gift))
                return;
            economy.Pay(CurrencyType.Hard, FOLLOW_COINS, AnalyticsKeywords.Source.FOLLOW);
            ShowWhetherTaken();
            _fly(CurrencyType.Hard, open);
        };
        return Card(CurrencyLook.Coins, new Column { amount, taken.Aligned(Align.Center) }, _strings.Get("SHOP_FOLLOW"), open);

        void ShowWhetherTaken() => (amount.Visible, taken.Visible) = (!economy.HasTakenGift(gift), economy.HasTakenGift(gift));
    }
}
