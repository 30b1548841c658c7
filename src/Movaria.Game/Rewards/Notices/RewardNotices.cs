using Movaria.Game.Audio;
using Movaria.Game.Hud;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Progress.Achievements;
using Movaria.Game.Progress.Goals;
using Movaria.Game.Rewards.Challenges;
using Movaria.Game.Rewards.Commercials;
using Movaria.Game.States;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Rewards.Notices;

/// <summary>Tells of what the player has reached, one after another, in menus and on the road. Nothing waits for it.</summary>
public sealed class RewardNotices : Manager<RewardNotices>
{
    private const float SecondsShown = 4;

    [Inject]
    private Strings _strings;

    [Inject]
    private UiRoot _root;

    private readonly Queue<Element> _waiting = new();
    private readonly Element _place = new();
    private Screen _screen = null!;

    /// <summary>The screen or popup over which the notice has been placed.</summary>
    private Element? _below;

    /// <summary>A screen that has no room: the next notice waits until the player goes on.</summary>
    private Element? _full;

    /// <param name="title">What kind of thing it is, in a word or two.</param>
    /// <param name="money">What it has earned the player, like <paramref name="coins"/>; 0 for nothing.</param>
    public void Show(Symbol symbol, string title, string text, int money = 0, int coins = 0)
    {
        var words = new Column(2) { new Label(title, TypeScale.Label, Palette.Signal), new Label(text, TypeScale.Subheading).Wraps().AtMost(380) };
        var plate = Plates.Banner(Palette.Signal).Holding(symbol.Icon(28, Palette.Ink).Pin(Anchor.Center)).Size(58, 44);
        var line = new Row(Space.M) { plate, words.Packs(Align.Start), Amount(CurrencyLook.Money, money), Amount(CurrencyLook.Coins, coins) };
        // As flat as the foot of a menu, which stays readable above it.
        _waiting.Enqueue(
            new HudPlate { Shadow = true }
                .Holding(line.Packs(Align.Center))
                .Named("RewardNotice")
                .Pad(Space.M, 6, Space.L, 6)
        );
    }

    protected override void OnCreated()
    {
        _screen = Object.Add(
            new Screen
            {
                Content = _place,
                Depth = ScreenDepth.Effect,
                Enabled = false,
            }
        );
        Listen(Topics.Achievements.ACHIEVEMENT_GRANTED, TellOfAchievement);
        Listen(Topics.Achievements.GOAL_REACHED, TellOfGoal);
        Listen(Topics.DailyChallenges.CHALLENGE_COMPLETED, TellOfChallenge, IsDeed);
    }

    protected override void OnFrame()
    {
        if (SceneLoaderManager.IsRunning || LoadingScreenController.IsShowing)
        {
            _place.Clear();
            return;
        }

        // A screen that has just opened isn't laid out yet.
        if (_root.InputScope.LocalBounds.IsEmpty)
            return;

        if (_place.Children is [var shown, ..])
        {
            if (_root.InputScope != _below)
                FindPlace(shown, out _);
            return;
        }

        // A result tells of itself first, and may ask something where the notice would lie.
        if (UIManager.InstanceOrNull?.CurrentPanel is CommercialPanel or ResultPanel { IsPresented: false })
            return;

        _screen.Enabled = _waiting.Count > 0 && _root.InputScope != _full;
        if (!_screen.Enabled)
            return;

        var notice = _waiting.Peek();
        bool isFree = FindPlace(notice, out bool isLow);
        // The road has only one place, which is never taken for long.
        _full = isFree || UIManager.InstanceOrNull?.CurrentPanel is null ? null : _root.InputScope;
        if (_full != null)
            return;

        _place.Add(_waiting.Dequeue().EnterFrom(0, isLow ? 60 : -60).LeaveAfter(SecondsShown));
        AudioManager.InstanceOrNull?.Play(AudioElementID.UI_Notification);
    }

    /// <summary>Lays it where it covers nothing to read or to press.</summary>
    /// <returns>Whether there is such a place.</returns>
    private bool FindPlace(Element notice, out bool isLow)
    {
        _below = _root.InputScope;
        var size = notice.Measure(_root.Size);
        float middle = (_root.Size.Width - size.Width) / 2,
            right = _root.Size.Width - size.Width - Space.Page,
            top = 20,
            low = _root.Size.Height - size.Height - 36,
            foot = low + 32;
        // Menus have their tabs at the top and their keys at the lower left, and the road has its instruments.
        SKPoint[] places =
            GameStateManager.Mode?.ID == GameStateID.Garage ? [new(right, foot), new(middle, foot), new(right, top)]
            : UIManager.InstanceOrNull?.CurrentPanel is null ? [new(middle, top)]
            : [new(middle, low), new(right, top), new(right, low), new(middle, top)];
        int free = Array.FindIndex(places, place => _root.IsFree(SKRect.Create(place, size)));
        var place = places[Math.Max(free, 0)];
        notice.Pin(Anchor.TopLeft, place.X, place.Y);
        isLow = place.Y > top;
        return free >= 0;
    }

    /// <summary>Nobody wants to be praised for starting the game.</summary>
    private static bool IsDeed(IDailyChallenge challenge) => challenge.Configuration.ChallengeType != DailyChallengeType.LogIntoGame;

    private static Row? Amount(CurrencyLook look, int amount) =>
        amount == 0 ? null : new Row(6) { look.Icon(18), new Label(NumberFormatter.Signed(amount), TypeScale.BodyStrong) }.Packs(Align.Center);

    private void TellOfAchievement(AchievementsId id)
    {
        var info = World.Find<AchievementsManager>()!.Definitions.First(info => info.AchievementId == id);
        Show(Symbol.Trophy, _strings.Get("ACHIEVEMENT_GRANTED"), _strings.Get(info.Text, NumberFormatter.Format((int)info.Goal)));
    }

    private void TellOfGoal(Goal goal) =>
        Show(
            Symbol.Medal,
            _strings.Get(goal is Milestone ? "MILESTONE" : "OBJECTIVE"),
            _strings.Get(goal.Text, NumberFormatter.Format(goal.EndValue)),
            goal.MoneyReward,
            goal.CoinsReward
        );

    private void TellOfChallenge(IDailyChallenge challenge) =>
        Show(challenge.Configuration.Symbol, _strings.Get("CHALLENGE_DONE"), challenge.Configuration.Description(_strings));
}
