namespace Movaria.Game.Menus.Sequences;

/// <summary>Plays groups of moves one after another, in real time: result screens stand over a stopped game.</summary>
public class UICompleteAnimatorBase : Component
{
    private Routine? _run;

    public bool IsPlaying => _run is { IsRunning: true };

    /// <summary>Jumps to the state from which a run in that direction starts.</summary>
    public static void SetAnimationProgress(IReadOnlyList<AnimationGroup> groups, bool reversed)
    {
        foreach (var animation in InOrder(groups, reversed).SelectMany(group => group.Animations))
            animation.Show(reversed ? 1 : 0);
    }

    /// <summary>Ends the run before it, whose action then never comes.</summary>
    public void PlayAnimationGroup(IReadOnlyList<AnimationGroup> groups, bool reversed = false, Action? onFinishCallback = null)
    {
        _run?.Stop();
        SetAnimationProgress(groups, reversed);
        if (groups.Count > 0)
            _run = StartRoutine(Run(groups, reversed, onFinishCallback));
        else
            onFinishCallback?.Invoke();
    }

    private static IEnumerable<AnimationGroup> InOrder(IReadOnlyList<AnimationGroup> groups, bool reversed) => reversed ? groups.Reverse() : groups;

    private IEnumerator<Wait> Run(IReadOnlyList<AnimationGroup> groups, bool reversed, Action? onFinish)
    {
        foreach (var group in InOrder(groups, reversed))
        {
            float total = group.Duration,
                elapsed = 0;
            do
            {
                yield return Wait.NextFrame();
                elapsed += Time.RealDelta;
                // Backwards all end together, as forwards they start together.
                foreach (var animation in group.Animations)
                {
                    float start = reversed ? total - animation.Motion.Seconds : animation.Delay;
                    if (elapsed >= start)
                        animation.ShowAfter(elapsed >= total ? float.MaxValue : elapsed - start, reversed);
                }
            } while (elapsed < total);
        }

        // The action may start the next run, which must not stop this one from inside.
        _run = null;
        onFinish?.Invoke();
    }
}
