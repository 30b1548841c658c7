using Movaria.Game.Ads;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.News;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Online;
using Movaria.Game.Online.Friends;
using Movaria.Game.Texts;

namespace Movaria.Game.Menus;

/// <summary>The bar that stays over all menus: the way back, money, coins and exit; on the first screen also language, settings, friends and links.</summary>
public sealed class TopMasterElement : UIBehaviour
{
    /// <summary>A <see cref="CurrencyEffectType"/>, left by the last lesson.</summary>
    public const string WonMoneyKey = "MissionCompleteWonMoney";

    [Inject]
    private Preferences _preferences;

    [Inject]
    private CurrencyEffectState _currencyEffect;

    [Inject]
    private LocalizationSelector _languages;

    [Inject]
    private RemoteLinks _remoteLinks;

    [Inject]
    private Links _links;

    [Inject]
    private CloudChoice _cloud;

    [Inject]
    private FriendsModuleRefs _friends;

    private UIMainFlow _flow = null!;
    private SocialMediaLinksPanel _linksPanel = null!;
    private Button _backButton = null!;
    private Button _exitButton = null!;
    private Row _shortcuts = null!;
    private RewardVideoButton _topBarAd = null!;
    private UIMoneyAndCoins? _wallet;

    public enum Action
    {
        BACK,
        Settings,
        Friends,
        Profile,
        Shop,
        Exit,
    }

    /// <summary>Where flying money ends; null without a bar.</summary>
    public static Element? MoneyTarget => Shown?._wallet?.Money;

    public static Element? CoinsTarget => Shown?._wallet?.Coins;

    protected override ScreenDepth Depth => ScreenDepth.Bar;

    protected override bool TakesFocus => false;

    protected override bool MakesSound => false;

    private static TopMasterElement? Shown => GameHost.Current.World.Find<TopMasterElement>();

    protected override void OnCreated()
    {
        base.OnCreated();
        _linksPanel = Object.AddChild("Links").Add(new SocialMediaLinksPanel());
    }

    protected override void OnOpen() => _flow = UIMainFlow.Instance;

    protected override Element Build()
    {
        _backButton = MenuPage.BackButton(OnBackClicked);
        // Its sign is understood by those who can't read a word of the menu.
        var language = new Button(_languages.Current.OwnName(), ButtonKind.Quiet, Symbol.Translate).Named("TopLanguage").Pad(12, 0);
        var communityButton = new Button("", ButtonKind.Quiet, Symbol.AccountGroup)
            .Named("TopCommunity")
            .Hint(Text("COMMUNITY"))
            .OnClick(() => _links.Open(_remoteLinks.CommunityLink));
        communityButton.Visible = Links.CanOpen(_remoteLinks.CommunityLink);
        var linksButton = new Button("", ButtonKind.Quiet, Symbol.InformationOutline)
            .Named("TopLinks")
            .Hint(Text("LINKS_TITLE"))
            .OnClick(_linksPanel.Open);
        linksButton.Visible = _linksPanel.HasLinks;
        var friends = new Button("", ButtonKind.Quiet, Symbol.AccountMultiple).Named("TopFriends").Hint(Text("FRIENDS"));
        friends.Add(new AttentionMark("FriendRequest", () => _friends.Requests.Count > 0).Pin(Anchor.TopRight, top: 5));
        _shortcuts = new Row(Space.S)
        {
            RegisterAction(Action.Settings, language, () => World.Find<SettingsScreen>()!.CurrentPage = SettingsPage.Language),
            RegisterAction(Action.Friends, friends),
            // Without a server there is nobody to invite.
            _cloud.IsRemote
                ? RegisterAction(
                    MainMenuScreen.Action.SendInvite,
                    new Button("", ButtonKind.Quiet, Symbol.Gift).Named("TopInvite").Hint(Text("INVITE"))
                )
                : null,
            RegisterAction(Action.Profile, new Button("", ButtonKind.Quiet, Symbol.Account).Named("TopProfile").Hint(Text("PROFILE"))),
            RegisterAction(Action.Settings, new Button("", ButtonKind.Quiet, Symbol.Cog).Named("TopSettings").Hint(Text("SETTINGS"))),
            communityButton,
            linksButton,
        };
        _topBarAd = new RewardVideoButton(AdLocation.TopBar, Strings, (currency, from) => MoneyEffectManager.LetFly(currency, from));
        _exitButton = RegisterAction(Action.Exit, new Button("", ButtonKind.Quiet, Symbol.Power).Named("TopExit").Hint(Text("EXIT")));
        _wallet = new UIMoneyAndCoins(coinSign: new SimpleUIImageAnimator(CoinAnimationData.Coin, Counter.SignSize));
        var wallet = new Purse().Named("TopShop").Hint(Text("SHOP")).OnClick(OpenShop);
        FollowScreen();
        return new Bar(_flow)
        {
            _backButton,
            new Row(Space.S)
            {
                new Element { _shortcuts, _topBarAd.Pin(Anchor.Right) },
                _exitButton,
                wallet.Holding(_wallet).Pad(22, 0).Gap(left: Space.S),
            }
                .High(48)
                .Pin(Anchor.TopRight, right: Space.Page, top: 28),
        };
    }

    protected override void OnBecameVisible() => StartRoutine(LetWonMoneyFly());

    // Runs before a screen that has just opened gives the focus to one of its controls.
    protected override void OnFrame()
    {
        if (IsOpen)
            FollowScreen();
    }

    private IEnumerator<Wait> LetWonMoneyFly()
    {
        // The popup that greets the player comes a moment later. The money would seem to fly out of it.
        yield return Wait.RealSeconds(Tempo.Deaf);
        yield return Wait.Until(() => Root.InputScope == Root.Screen.Content, Wait.Forever);
        _currencyEffect.PlayCurrencyEffect((CurrencyEffectType)_preferences.Get(WonMoneyKey, 0));
        _preferences.Remove(WonMoneyKey);
    }

    private void FollowScreen()
    {
        _backButton.Enabled = _flow.CurrentScreen.Alive?.CanLeave != false;
        Show(_backButton, _flow.CanGoBack);
        Show(_shortcuts, !_flow.CanGoBack);
        Show(_topBarAd, _flow.CurrentScreen.Alive?.HasRoomInBar == true);
        Show(_exitButton, _flow.CurrentScreen.Alive is not ExitScreen);

        static void Show(Element part, bool isShown)
        {
            part.Inert = !isShown;
            part.FadeTo(isShown ? 1 : 0, Tempo.Leave);
        }
    }

    /// <summary>On the first screen Down leads to the menu: the nearest control below is a commercial in the other corner.</summary>
    private sealed class Bar(UIMainFlow flow) : Element
    {
        protected override void OnKey(ref KeyEvent e)
        {
            if (e.Key != UiKey.Down || flow.CanGoBack || Root is not { } root)
                return;
            if (root.Screen.Content.Find<Element>(nameof(MainMenuScreen)) is not { } menu || root.Focus.FirstIn(menu) is not { } entry)
                return;
            root.Focus.StepTo(entry);
            e.Handled = true;
        }
    }

    /// <summary>Money and coins, which lead to the shop.</summary>
    private sealed class Purse : ClickControl
    {
        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, Palette.Ink.WithAlpha(170), Corner.Small, Corner.Lean);
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(26 * Hover.Value)), Corner.Small, Corner.Lean);
            painter.Outline(LocalBounds, Palette.Hairline, 1, Corner.Small, Corner.Lean);
            PaintRing(painter, Corner.Small, Corner.Lean);
        }
    }

    /// <summary>As a screen from the main menu, and over all others.</summary>
    private void OpenShop()
    {
        if (_flow.CanGoBack)
            Publish(Topics.UI.SHOW_SHOP, ShopTab.Money);
        else
            UIManager.ExecuteTransition(MainMenuScreen.Action.Shop);
    }

    // The button stays where it is, so a double click would go back twice.
    private void OnBackClicked()
    {
        if (_flow.CurrentScreen.Alive?.TakesInput == true)
            UIMainFlow.GoBack();
    }
}
