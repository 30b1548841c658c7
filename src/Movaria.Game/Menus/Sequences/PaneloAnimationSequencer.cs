namespace Movaria.Game.Menus.Sequences;

/// <summary>
/// Chains groups of moves: when the last move of a group ends, the next group starts, even if others of its group still run.
/// Backwards, the last group starts, and each group waits for the first move of the one before it. The game's screens have
/// one move each; this is for a show of many, such as an intro.
/// </summary>
public sealed class PaneloAnimationSequencer : Component
{
    private readonly Dictionary<SequencedAnimation, float> _starts = [];
    private Routine? _run;

    /// <summary>Listeners are for one run, and are dropped when it ends.</summary>
    public event Action? OnPlayCallback;
    public event Action? OnFinishCallback;
    public event Action? OnPlayReversedCallback;
    public event Action? OnFinishReversedCallback;

    public IReadOnlyList<AnimationGroup> AnimationGroups { get; set; } = [];

    public void PlayForward() => Play(reversed: false);

    public void PlayReverse() => Play(reversed: true);

    public void ClearCallbacks() => OnPlayCallback = OnFinishCallback = OnPlayReversedCallback = OnFinishReversedCallback = null;

    private void Play(bool reversed)
    {
        _run?.Stop();
        if (AnimationGroups.Count == 0)
            Log.Warning("The animations group list is empty");
        else if (AnimationGroups.Any(group => group.Animations.Count == 0))
            Log.Warning("You should not have an empty animation group");
        else
            _run = StartRoutine(Run(reversed));
    }

    private IEnumerator<Wait> Run(bool reversed)
    {
        float now = 0;
        _starts.Clear();
        (reversed ? OnPlayReversedCallback : OnPlayCallback)?.Invoke();
        foreach (var group in reversed ? AnimationGroups.Reverse() : AnimationGroups)
        {
            // A move that is listed twice runs once.
            foreach (var animation in group.Animations)
                _starts.TryAdd(animation, now);
            var last = group.Animations[reversed ? 0 : ^1];
            for (float end = _starts[last] + last.TotalDuration; now < end; ShowAll(now, reversed))
            {
                yield return Wait.NextFrame();
                now += Time.RealDelta;
            }
        }

        // A move without length passes within one frame.
        ShowAll(now, reversed);
        var finished = reversed ? OnFinishReversedCallback : OnFinishCallback;
        ClearCallbacks();
        finished?.Invoke();
        for (float end = _starts.Max(move => move.Value + move.Key.TotalDuration); now < end; ShowAll(now, reversed))
        {
            yield return Wait.NextFrame();
            now += Time.RealDelta;
        }
    }

    private void ShowAll(float now, bool reversed)
    {
        foreach (var (animation, start) in _starts)
        {
            if (now >= start + animation.Delay)
                animation.ShowAfter(now - start - animation.Delay, reversed);
        }
    }
}
