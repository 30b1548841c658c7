namespace Movaria.Engine.Sounds;

/// <summary>Tells how fast something moves from where it is frame by frame, calmly enough for the pitch of a sound.</summary>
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
