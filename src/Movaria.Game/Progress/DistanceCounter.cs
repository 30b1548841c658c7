namespace Movaria.Game.Progress;

/// <summary>Counts the way that the player's car covers, for the leaderboard and whoever listens.</summary>
public sealed class DistanceCounter : Component
{
    /// <summary>Metres in one frame from which the car has been put elsewhere, not driven.</summary>
    private const float Jump = 10;

    private Vector3 _initialPosition;
    private float _distanceDriven;

    protected override void OnCreated() => _initialPosition = Transform.Position;

    protected override void OnFrame()
    {
        float metres = Vector3.Distance(_initialPosition, Transform.Position);
        _initialPosition = Transform.Position;
        if (metres >= Jump)
            return;

        _distanceDriven += metres;
        if (_distanceDriven <= 1)
            return;

        LeaderboardManager.InstanceOrNull?.IncreaseDistanceDrive(_distanceDriven / 1000);
        Publish(Topics.Car.DISTANCE_DRIVEN_CHANGED, _distanceDriven);
        _distanceDriven = 0;
    }
}
