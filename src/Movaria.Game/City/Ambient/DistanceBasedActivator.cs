/*
 * Checks now and then how far the player is from this object and passes the answer to the targets
 * below it. OnEnabled collects the targets and starts the routine, which calls Activate with the
 * result of IsInProximity. Each target remembers its own state and acts only on a change, so the
 * same answer may come again and again. One kind of target switches a component, the other a
 * voice, which also has to be started and stopped.
 */
using Movaria.Game.States;

namespace Movaria.Game.City.Ambient;

/// <summary>Switches what moves and sounds below its object on while the player is near.</summary>
public class DistanceBasedActivator : Component
{
    /// <summary>
    /// Compared with squared distances to spare the root: a range of 50 gives 2500. It is worked
    /// out on enabling, so IsInProximity means nothing before that.
    /// </summary>
    private float _squaredRange;

    /// <summary>Seconds.</summary>
    public float CheckInterval { get; init; } = 2;

    /// <summary>Metres.</summary>
    public float Range { get; init; } = 50;

    /// <summary>
    /// Gathered anew on each enabling, inactive ones included; a target added later is missed until
    /// then.
    /// </summary>
    public IReadOnlyList<AbstractActivatorTarget> ActivatorTargets { get; private set; } = [];

    /// <summary>Whose distance counts; while there is nobody, all stays as it is.</summary>
    public virtual Transform? GetTarget() => LevelManager.InstanceOrNull?.PlayerTransform;

    public void Activate(bool activate)
    {
        // A target may have been destroyed since the list was made, and Alive passes over it.
        for (int i = 0; i < ActivatorTargets.Count; i++)
            ActivatorTargets[i].Alive?.Activate(activate);
    }

    public bool IsInProximity(Transform a, Transform b) => Vector3.DistanceSquared(a.Position, b.Position) < _squaredRange;

    protected override void OnEnabled()
    {
        _squaredRange = Range * Range;
        ActivatorTargets = [.. Object.GetAllInChildren<AbstractActivatorTarget>(Include.Inactive)];
        if (ActivatorTargets.Count == 0)
            Log.Warning($"No activators found for {Object.Name}");
        StartRoutine(CheckProximity());
    }

    /// <summary>
    /// Checks at once and then every CheckInterval. While there is no target it looks again each
    /// frame, so the first check doesn't come late once the player appears.
    /// </summary>
    private IEnumerator<Wait> CheckProximity()
    {
        while (Enabled)
        {
            if (GetTarget() is { } target)
            {
                Activate(IsInProximity(target, Transform));
                yield return Wait.Seconds(CheckInterval);
            }
            else
                yield return Wait.NextFrame();
        }
    }
}

public abstract class AbstractActivatorTarget : Component
{
    /// <summary>
    /// Starts as true because the thing is taken to be running; a first check from near by then
    /// changes nothing, and one from afar switches it off.
    /// </summary>
    protected bool ActivatedState { get; set; } = true;

    /// <summary>
    /// Called at every check, not only on a change, so an implementation must bear the same value
    /// repeatedly.
    /// </summary>
    public abstract void Activate(bool activate);
}

/// <summary>Whatever animates its object.</summary>
public sealed class AnimatorActivatorTarget : AbstractActivatorTarget
{
    public required Component Animator { get; init; }

    public override void Activate(bool activate)
    {
        if (activate != ActivatedState)
            Animator.Enabled = ActivatedState = activate;
    }
}

/// <summary>A sound that goes on for as long as somebody may hear it.</summary>
public sealed class AudioSourceActivatorTarget : AbstractActivatorTarget
{
    private bool _hasAudioSource;

    public Voice? Audio { get; init; }

    /// <summary>Starts its sound anew.</summary>
    public required Action<Voice> Play { get; init; }

    public override void Activate(bool activate)
    {
        if (activate == ActivatedState || !_hasAudioSource)
            return;

        // The voice is enabled before it is asked to play, and both flags take the same value so
        // that they can't drift apart.
        Audio!.Enabled = ActivatedState = activate;
        if (activate)
            Play(Audio);
        else
            Audio.Stop();
    }

    protected override void OnEnabled()
    {
        // Looked up here once; until it is true, Activate leaves both the voice and the remembered
        // state alone.
        _hasAudioSource = Audio.IsAlive;
        if (!_hasAudioSource)
            Log.Warning($"Missing AudioSource for {Object.Name}");
    }
}
