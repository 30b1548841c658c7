using Movaria.Game.Driving;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Loading;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>In the very first lesson, a hand points at the indicators as soon as the learner drives off.</summary>
public sealed class FirstEntryAnimationTrigger : Component
{
    private const float AnimationDuration = 10,
        FirstThrottle = 0.1f;

    /// <summary>Whether the first turn of the way goes to the right.</summary>
    public required bool LeftOrRight { get; init; }

    private Routine? _hint;

    protected override void OnCreated() => Listen(Topics.Level.HOT_RELOAD_RESET_UI, Begin);

    protected override void OnStarted() => Begin();

    private void Begin()
    {
        _hint?.Stop();
        _hint = StartRoutine(Point());
    }

    private IEnumerator<Wait> Point()
    {
        yield return Wait.Until(static () => !SceneLoaderManager.IsLoading, Wait.Forever);
        yield return Wait.Until(static () => LevelManager.Instance.PlayerCar.Alive?.Input.Throttle >= FirstThrottle, Wait.Forever);
        try
        {
            Publish(Topics.UI.SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT, (true, LeftOrRight));
            yield return Wait.Seconds(AnimationDuration);
        }
        finally
        {
            Publish(Topics.UI.SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT, (false, true));
            Publish(Topics.UI.SHOW_BLINKER_HAND_ANIMATIONS_LEFT_RIGHT, (false, false));
        }
    }
}

internal sealed class FirstEntryFitting : LessonFitting
{
    public override void Fit(SceneObject lesson, LessonRoute route)
    {
        if (LevelManager.Instance.GameStateConfiguration.Mission > 1)
            return;

        var turn = route.Lanes.OfType<TurnLane>().FirstOrDefault(turn => turn.Signal != BlinkerState.None);
        lesson.AddChild("BlinkerHand").Add(new FirstEntryAnimationTrigger { LeftOrRight = turn?.Signal == BlinkerState.Right });
    }
}
