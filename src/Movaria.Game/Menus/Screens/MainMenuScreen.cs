using Movaria.Game.Ads;
using Movaria.Game.Menus.Money;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Menus.Screens;

/// <summary>What the player sees after the start and after each drive, over the car in its hall.</summary>
public sealed class MainMenuScreen : BaseScreen
{
    public enum Action
    {
        Singleplayer,
        Multiplayer,
        Garage,
        Challenges,
        Shop,
        DailyRewards,
        SendInvite,
        ReceiveMPInvite,
    }

    /// <summary>The number of this version, as the notices of news count it.</summary>
    public const int APP_VERSION = 433;

    private readonly MenuLine[] _lines = [.. Feature.FindAll<MenuLine>(typeof(MainMenuScreen).Assembly).OrderBy(line => line.Place)];

    [Inject]
    private GameOptions _options;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private MenuNotices _notices;

    [Inject]
    private GameSessionInfo _session;

    private bool _hasAskedForCar,
        _hasShownNotice;

    public override bool LetsViewTurn => true;

    protected override bool MakesSound => false;

    protected override bool UsesWasd => false;

    /// <summary>The top bar leads from here to other screens, too.</summary>
    protected override Element FocusArea => Root.Screen.Content;

    /// <summary>There is no way back from here but out.</summary>
    public override bool HandleBack()
    {
        UIManager.ExecuteTransition(TopMasterElement.Action.Exit);
        return true;
    }

    /// <summary>
    /// Shows the first popup that is due; one is enough for a visit to the garage, and the next one waits for the next. Nothing
    /// comes before the player's first drive.
    /// </summary>
    /// <param name="onlyNews">Rewards, gifts and questions wait for another time.</param>
    public void EnqueuePopupsForDisplay(bool onlyNews = false)
    {
        if (_hasShownNotice || _saves.GetData<ProgressData>().playerStats.FavoriteCarStats.Count == 0)
            return;
        var popup = _notices
            .All.Where(notice => !onlyNews || notice.Place <= NoticePlace.WhatsNew)
            .Select(notice => notice.Create(GameHost.Current, this))
            .FirstOrDefault(popup => popup is not null);
        if (popup is null)
            return;
        _hasShownNotice = true;
        Root.Popups.Show(popup);
        UntilClosed.Register(() => Root.Popups.Withdraw(popup));
    }

    protected override void OnBecameVisible()
    {
        // Who comes from his very first drive wants to look round; each later drive ends in another menu.
        bool isFirst = _notices.IsFirst(this);
        if (_options.GreetsPlayer)
            EnqueuePopupsForDisplay(onlyNews: _session.FirstGameSession && isFirst);
    }

    protected override void OnOpen()
    {
        // Who steps back just as a drive begins sees this menu for a moment, and still drives where he wanted to.
        if (!GameStateManager.Instance.IsGarageState)
            return;

        // A lesson may wait for another kind of car: then the garage opens once. If the player comes back without driving
        // off, he has given up the lesson.
        _hasAskedForCar = !_hasAskedForCar && LevelManager.Instance.GetForceCarCategory() is not null;
        if (_hasAskedForCar)
            UIManager.ExecuteTransition(Action.Garage);
        else
            GameStateManager.Instance.DropPlan();
    }

    protected override Element Build() =>
        new()
        {
            new Shade(ShadeSide.Left, 0.55f, 235),
            new Shade(ShadeSide.Top, 0.3f, 150),
            new Shade(ShadeSide.Bottom, 0.2f, 170),
            new Column(6) { new Wordmark(), new Label(Text("MENU_TAGLINE"), TypeScale.Body).Gap(left: 4) }
                .Packs(Align.Start)
                .Pin(Anchor.TopLeft, left: Space.Page, top: 44)
                .EnterFrom(-32, 0),
            new Column().Holding([.. _lines.Select(Entry)]).StaggerChildren(-60, 0, 0.05f).Pin(Anchor.BottomLeft, left: 40, bottom: 80),
            // Notices of rewards come up in the other corner.
            new KeyHints(Strings, KeyHint.Choose, KeyHint.Back with { TextKey = "EXIT" }).Noting(BuildVersionResolver.Version(Strings)),
            new RewardVideoButton(AdLocation.MainScreen, Strings, (currency, from) => MoneyEffectManager.LetFly(currency, from)).Pin(
                Anchor.BottomRight,
                right: Space.Page,
                bottom: 72
            ),
            SmallEntries().Pin(Anchor.BottomRight, right: 260, bottom: 14),
        };

    private MenuEntry? Entry(MenuLine line)
    {
        if (line.Action is not { } action)
            return null;
        var entry = RegisterAction(action, new MenuEntry(Text(line.TextKey), line.Symbol, line.Mark()), line.OnChosen);
        return line.Place == 0 ? Focused(entry) : entry;
    }

    /// <summary>What leads to no screen stands aside.</summary>
    private Row SmallEntries() =>
        new Row(Space.S).Holding([
            .. _lines
                .Where(line => line is { Action: null, IsOffered: true })
                .Select(line =>
                    new Button(Strings.GetOrKeep(line.TextKey), ButtonKind.Quiet, line.Symbol).Named(line.GetType().Name).OnClick(line.OnChosen)
                ),
        ]);
}
