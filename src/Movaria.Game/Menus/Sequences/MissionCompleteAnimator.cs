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

    public void PlayInitialSequence(Action? onComplete, bool reversed = false) => Play(0, onComplete, reversed);

    public void PlayDoubleRewardSequence(Action? onComplete, bool reversed = false) => Play(Offer, onComplete, reversed);

    public void PlaySelectMissionSequence(Action? onComplete, bool reversed = false) => Play(2, onComplete, reversed);

    public void PlayButtonsSequence(Action? onComplete, bool reversed = false) => Play(3, onComplete, reversed);

    private void Play(int played, Action? onComplete, bool reversed)
    {
        AnimationGroup[][] sequences = [FirstSequence, DoubleRewardSequence, MissionSelectSequence, ButtonsSequence];
        for (int act = 0; act < sequences.Length; act++)
            SetAnimationProgress(sequences[act], reversed: act < played && act != Offer);
        PlayAnimationGroup(sequences[played], reversed, onComplete);
    }
}
