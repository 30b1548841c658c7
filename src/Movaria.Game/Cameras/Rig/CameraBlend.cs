using Movaria.Rendering;

namespace Movaria.Game.Cameras.Rig;

/// <summary>The way from one virtual camera to another; both go on moving meanwhile.</summary>
public sealed class CameraBlend
{
    private readonly bool _fromStands;

    internal CameraBlend(VirtualCamera from, VirtualCamera to, float duration, in CameraState start, bool fromStands) =>
        (From, To, Duration, FromState, _fromStands) = (from, to, duration, start, fromStands);

    public VirtualCamera From { get; }

    public VirtualCamera To { get; }

    /// <summary>The end that is being left.</summary>
    public CameraState FromState { get; private set; }

    public float Duration { get; }

    public float TimeInBlend { get; private set; }

    public bool IsComplete => TimeInBlend >= Duration;

    /// <summary>From 0 to 1, starting and ending gently.</summary>
    public float Weight => Easing.Smooth(TimeInBlend / Duration);

    internal CameraState Advance(float delta)
    {
        TimeInBlend += delta;
        if (!_fromStands && From.IsAlive)
            FromState = From.Update(delta);
        return CameraState.Lerp(FromState, To.Update(delta), Weight, From.BlendsAround || To.BlendsAround);
    }
}
