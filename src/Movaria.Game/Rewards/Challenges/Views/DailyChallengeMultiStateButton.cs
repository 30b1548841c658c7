/*
 * A button with a look and a text for each claim state, of which only Ready can be pressed. Show
 * sets the state and Enabled together, and the ticker added on attachment reads Enabled to decide
 * whether the button breathes.
 */
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Rewards.Challenges.Views;

/// <summary>Collects the reward of a challenge, once. It breathes while there is something to collect.</summary>
public sealed class DailyChallengeMultiStateButton : MultiStateButton<DailyChallengeClaimState>, ITicker
{
    private const float Breath = 0.03f,
        BreathsPerSecond = 0.8f;

    private float _time;

    public DailyChallengeMultiStateButton()
        : base(
            new(DailyChallengeClaimState.InProgress, ButtonKind.Quiet),
            new(DailyChallengeClaimState.Ready, ButtonKind.Primary, Interface.Painting.Symbol.Gift),
            new(DailyChallengeClaimState.Claimed, ButtonKind.Quiet, Interface.Painting.Symbol.Check)
        )
    {
        SetStateLocalizedString(DailyChallengeClaimState.InProgress, "CHALLENGE_IN_PROGRESS");
        SetStateLocalizedString(DailyChallengeClaimState.Ready, "CHALLENGE_CLAIM");
        SetStateLocalizedString(DailyChallengeClaimState.Claimed, "CHALLENGE_CLAIMED");
    }

    public void Show(DailyChallengeClaimState state) => (State, Enabled) = (state, state == DailyChallengeClaimState.Ready);

    public bool Tick(float seconds)
    {
        // Time 0 gives a zoom of 1, so a disabled button rests at its normal size.
        _time = Enabled ? _time + seconds : 0;
        // A breath lasts 1.25 seconds: the zoom begins at 1, reaches 1.03 after 0.625 seconds and
        // returns.
        Zoom = 1 + Breath * (0.5f - 0.5f * MathF.Cos(_time * BreathsPerSecond * MathF.Tau));
        return Root is not null;
    }

    protected override void OnAttached()
    {
        base.OnAttached();
        Root!.AddTicker(this);
    }
}
