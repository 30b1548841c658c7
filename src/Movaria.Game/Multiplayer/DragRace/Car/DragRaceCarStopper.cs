namespace Movaria.Game.Multiplayer.DragRace.Car;

/// <summary>Takes a car's speed within a few metres, however fast it is: behind the line a strip has little room.</summary>
internal sealed class DragRaceCarStopper
{
    private const float Standstill = 0.1f;

    private float _stopDistance;
    private Vector3 _startVelocity,
        _startPosition;

    public bool Braking { get; private set; }

    /// <returns>Metres.</returns>
    public static float GetStopDistance(float speedKmh) => MathF.Pow(speedKmh, 0.4f);

    /// <summary>How much of the speed is gone after a share of the way: the most at first.</summary>
    public static float EvaluateStopProgress(float linearProgress) => MathF.Sqrt(Math.Clamp(linearProgress, 0, 1));

    /// <summary>Each call starts over from the present speed.</summary>
    public void StartBraking(Vector3 position, Vector3 velocity) =>
        (Braking, _stopDistance, _startVelocity, _startPosition) = (true, GetStopDistance(velocity.Length() * 3.6f), velocity, position);

    public void StopBraking() => Braking = false;

    /// <summary>For each step while it brakes.</summary>
    /// <returns>The speed that the car may still have.</returns>
    public Vector3 Step(Vector3 position)
    {
        float way = Vector3.Distance(_startPosition, position),
            gone = EvaluateStopProgress(_stopDistance > 0 ? way / _stopDistance : 1);
        var velocity = _startVelocity * (1 - gone);
        if (velocity.Length() >= Standstill)
            return velocity;

        Braking = false;
        return Vector3.Zero;
    }
}
