/*
 * Compares the fingers of each frame with remembered reference points and reports the difference
 * as a gesture. Read has to be called every frame, also with an empty list, because a change in
 * the number of fingers starts a new gesture. Two fingers must first pass a dead zone, separately
 * for pinch and pan.
 */
namespace Movaria.Game.Cameras.Turning;

/// <summary>What fingers did in one frame. Drag and pan are pixels.</summary>
internal readonly record struct Gesture(Vector2 Drag = default, float Pinch = 0, Vector2 Pan = default, bool IsDoubleTap = false);

/// <summary>One finger drags or taps twice; two pinch and pan. Fingers on the interface do nothing.</summary>
internal sealed class FingerGestures
{
    private const float PINCH_MULTIPLIER = -0.0003f,
        PINCH_DEAD_ZONE = 10,
        PAN_DEAD_ZONE = 8,
        CLICK_TIMEOUT = 0.2f;

    private int _count;
    private Vector2 _lastMidpoint;
    private float _lastDistance;
    private bool _pinching,
        _panning;
    private double _lastTapTime = -1;

    public bool IsHolding => _count > 0;

    public Gesture Read(IReadOnlyList<Finger> fingers, double now)
    {
        int before = _count;
        _count = fingers.Count is 1 or 2 && !fingers[0].IsOnInterface && !fingers[^1].IsOnInterface ? fingers.Count : 0;
        if (_count == 0)
            return default;

        var midpoint = (fingers[0].Position + fingers[^1].Position) / 2;
        float distance = Vector2.Distance(fingers[0].Position, fingers[^1].Position);
        // Takes new references and reports no movement, or the midpoint would jump when a finger
        // joins or leaves. Going from two fingers to one is no tap.
        if (_count != before)
        {
            (_lastMidpoint, _lastDistance, _pinching, _panning) = (midpoint, distance, false, false);
            return before == 0 && _count == 1 ? Tap(now) : default;
        }

        var (moved, spread) = (midpoint - _lastMidpoint, distance - _lastDistance);
        _panning |= _count == 1 || moved.Length() >= PAN_DEAD_ZONE;
        _pinching |= MathF.Abs(spread) > PINCH_DEAD_ZONE;
        (_lastMidpoint, _lastDistance) = (_panning ? midpoint : _lastMidpoint, _pinching ? distance : _lastDistance);
        return _count == 1 ? new(Drag: moved) : new(Pinch: _pinching ? spread * PINCH_MULTIPLIER : 0, Pan: _panning ? moved : default);
    }

    private Gesture Tap(double now)
    {
        // Measured between touchdowns, not releases. A third quick tap counts as double again.
        bool isSecond = now - _lastTapTime <= CLICK_TIMEOUT;
        _lastTapTime = now;
        return new(IsDoubleTap: isSecond);
    }
}
