namespace Movaria.Game.Menus.Sequences;

/// <summary>One move of a sequence.</summary>
/// <param name="Show">Shows the state at a progress from 0 to 1.</param>
/// <param name="Motion">Over a fixed time; a spring has no end to wait for.</param>
public sealed record SequencedAnimation(Action<float> Show, Motion Motion, float Delay = 0)
{
    public float TotalDuration => Delay + Motion.Seconds;

    /// <summary>Fades in while it glides to its place. What isn't there yet takes no clicks.</summary>
    public static SequencedAnimation Enter(Element element, float dx, float dy, float delay = 0) =>
        new(
            progress =>
                (element.Opacity, element.ShiftX, element.ShiftY, element.Inert) = (
                    progress,
                    dx * (1 - progress),
                    dy * (1 - progress),
                    progress == 0
                ),
            Tempo.Panel,
            delay
        );

    /// <summary>Keeps its group going for this long.</summary>
    public static SequencedAnimation Pause(float seconds) => new(_ => { }, new Motion(seconds, Ease.Linear));

    internal void ShowAfter(float seconds, bool reversed)
    {
        float passed = Motion.Seconds > 0 ? Math.Clamp(seconds / Motion.Seconds, 0, 1) : 1;
        Show(reversed ? 1 - Motion.At(passed) : Motion.At(passed));
    }
}

/// <summary>Moves that run together; the group lasts as long as the longest of them, with its delay.</summary>
public sealed class AnimationGroup(params SequencedAnimation[] animations)
{
    public IReadOnlyList<SequencedAnimation> Animations => animations;

    public float Duration => animations.Length == 0 ? 0 : animations.Max(animation => animation.TotalDuration);
}
