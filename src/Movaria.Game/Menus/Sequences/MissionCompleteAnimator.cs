namespace Movaria.Game.Menus.Sequences;

/// <summary>
/// The acts of a result screen. Each puts the earlier ones at their end and the later ones at their start, and can run
/// backwards as well. The second is an offer that comes and goes.
/// </summary>
public sealed class MissionCompleteAnimator : UICompleteAnimatorBase
{
    private const int Offer = 1;

    public AnimationGroup[] FirstSequence { get; set; } = [];

    public AnimationGroup[] DoubleRewardSequence { get; set; } = [];

    public AnimationGroup[] MissionSelectSequence { get; set; } = [];

    public AnimationGroup[] ButtonsSequence { get; set; } = [];

    /// <summary>Make room for the buttons where the screen is full.</summary>
    public SequencedAnimation[] ScrollUpAnimations { get; set; } = [];

    public void PlayInitialSequence(Action? onComplete, bool reversed = false) => Play(0, onComplete, reversed);

    public void PlayDoubleRewardSequence(Action? onComplete, bool reversed = false) => Play(Offer, onComplete, reversed);

    public void PlaySelectMissionSequence(Action? onComplete, bool reversed = false) => Play(2, onComplete, reversed);

    public void PlayButtonsSequence(Action? onComplete, bool reversed = false, bool shouldScrollUp = false)
    {
        if (!reversed)
            AdjustButtonAnimationsToPlay(shouldScrollUp);
        Play(3, onComplete, reversed);
    }

    private void AdjustButtonAnimationsToPlay(bool shouldScrollUp)
    {
        if (ButtonsSequence is not [var first, .. var rest])
            return;

        SequencedAnimation[] scrolling = shouldScrollUp ? ScrollUpAnimations : [];
        ButtonsSequence = [new([.. first.Animations.Except(ScrollUpAnimations), .. scrolling]), .. rest];
    }

    private void Play(int played, Action? onComplete, bool reversed)
    {
        AnimationGroup[][] sequences = [FirstSequence, DoubleRewardSequence, MissionSelectSequence, ButtonsSequence];
        for (int act = 0; act < sequences.Length; act++)
            SetAnimationProgress(sequences[act], reversed: act < played && act != Offer);
        PlayAnimationGroup(sequences[played], reversed, onComplete);
    }
}
