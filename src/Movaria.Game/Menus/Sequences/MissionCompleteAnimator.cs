namespace Movaria.Game.Menus.Sequences;

/// <summary>
/// The acts of a result screen. Each puts the earlier ones at their end and the later ones at their start. Between the
/// first two there may be an offer that comes and goes.
/// </summary>
public sealed class MissionCompleteAnimator : UICompleteAnimatorBase
{
    public AnimationGroup[] FirstSequence { get; set; } = [];

    public AnimationGroup[] DoubleRewardSequence { get; set; } = [];

    public AnimationGroup[] MissionSelectSequence { get; set; } = [];

    public AnimationGroup[] ButtonsSequence { get; set; } = [];

    public void PlayInitialSequence(Action onComplete)
    {
        SetAnimationProgress(DoubleRewardSequence, reversed: false);
        Play(0, onComplete);
    }

    public void PlayDoubleRewardSequence(bool reversed, Action? onComplete = null) => PlayAnimationGroup(DoubleRewardSequence, reversed, onComplete);

    public void PlaySelectMissionSequence(Action onComplete) => Play(1, onComplete);

    public void PlayButtonsSequence(Action onComplete) => Play(2, onComplete);

    private void Play(int played, Action onComplete)
    {
        AnimationGroup[][] sequences = [FirstSequence, MissionSelectSequence, ButtonsSequence];
        for (int act = 0; act < sequences.Length; act++)
            SetAnimationProgress(sequences[act], reversed: act < played);
        PlayAnimationGroup(sequences[played], onFinishCallback: onComplete);
    }
}
