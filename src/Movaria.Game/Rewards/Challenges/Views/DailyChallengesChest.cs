/*
 * Shows the chest in the colour of its state, with a note and a button that is visible only while
 * the chest is Ready. Show applies a state, first in the constructor and then on each
 * DailyChestStateChanged while the element is attached. Tick asks the manager itself and makes a
 * ready chest hop. What opening means is left to the action given by the caller.
 */
using Movaria.Game.Texts;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>The chest that opens when all challenges of the day are done.</summary>
public sealed class DailyChallengesChest : Element, ITicker
{
    private const float Size = 132;

    private readonly DailyChallengesManager _manager;
    private readonly Strings _strings;
    private readonly Icon _chest = Symbol.TreasureChest.Icon(Size);
    private readonly Label _note = new Label("", TypeScale.Body, Palette.Mist).Centered().Wraps();
    private readonly Button _button;
    private float _time;

    public DailyChallengesChest(DailyChallengesManager manager, Strings strings, Action open)
    {
        (_manager, _strings) = (manager, strings);
        _button = new Button(strings.Get("CHALLENGES_CHEST_OPEN"), ButtonKind.Primary)
            .Named("Chest")
            .OnClick(() =>
            {
                // Asks the manager again at the click, so a chest that is no longer Ready isn't
                // opened.
                if (manager.DailyChestState == DailyChallengeClaimState.Ready)
                    open();
            });
        Add(new Column(Space.M) { _chest.Aligned(Align.Center), _note, _button });
        Show(manager.DailyChestState);
    }

    /// <summary>It can hardly wait to be opened.</summary>
    public bool Tick(float seconds)
    {
        _time += seconds;
        bool isReady = _manager.DailyChestState == DailyChallengeClaimState.Ready;
        // Max cuts off one half of the sine: the shift goes to -10 and back, then stays at 0 for
        // as long, in a cycle of about 1.26 seconds.
        _chest.ShiftY = isReady ? -10 * MathF.Max(0, MathF.Sin(_time * 5)) : 0;
        return Root is not null;
    }

    protected override void OnAttached()
    {
        _manager.DailyChestStateChanged += Show;
        Root!.AddTicker(this);
    }

    protected override void OnDetached() => _manager.DailyChestStateChanged -= Show;

    private void Show(DailyChallengeClaimState state)
    {
        _chest.Color =
            state == DailyChallengeClaimState.Ready ? Palette.Amber
            : state == DailyChallengeClaimState.InProgress ? Palette.Mist
            : Palette.Fog;
        _button.Visible = state == DailyChallengeClaimState.Ready;
        _note.Text =
            state == DailyChallengeClaimState.Claimed
                ? _strings.Get("CHALLENGES_CHEST_EMPTY")
                : _strings.Get("CHALLENGES_CHEST", NumberFormatter.Format(_manager.DailyChestReward));
    }
}
