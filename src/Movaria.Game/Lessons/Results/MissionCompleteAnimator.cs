using Movaria.Game.Menus.Sequences;

namespace Movaria.Game.Lessons.Results;

/// <summary>The three acts of the result screen. Each puts the earlier ones at their end and the later ones at their start.</summary>
public sealed class MissionCompleteAnimator : UICompleteAnimatorBase
{
    public AnimationGroup[] FirstSequence { get; set; } = [];

    public AnimationGroup[] MissionSelectSequence { get; set; } = [];

    public AnimationGroup[] ButtonsSequence { get; set; } = [];

    public void PlayInitialSequence(Action onComplete) => Play(0, onComplete);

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
