namespace Movaria.Engine.Sounds;

/// <summary>Estimates a velocity from the position in each frame, smoothed so that the pitch of a sound stays steady.</summary>
internal struct Movement
{
    // Anything faster is a cut of the camera or a car put back on the road.
    private const float Fastest = 130;
    private const float SmoothingSeconds = 0.1f;

    private Vector3? _position;
    private Vector3 _velocity;

    public Vector3 Follow(Vector3 position, float seconds)
    {
        if (seconds > 0 && (position - _position) / seconds is { } velocity && velocity.Length() < Fastest)
            _velocity = Vector3.Lerp(_velocity, velocity, MathF.Min(1, seconds / SmoothingSeconds));
        _position = position;
        return _velocity;
    }
}
