using Movaria.Game.City.Respawn;
using Movaria.Game.Core;
using Movaria.Game.Navigation;
using Movaria.Roads.Network;

namespace Movaria.Game.Tutorial.World;

/// <summary>Leads the learner from checkpoint to checkpoint, and then to the bay.</summary>
public sealed class TutorialCheckpointsController : Component, IRespawnGuide
{
    private readonly Queue<TutorialCheckpoint> _checkpoints = [];
    private TutorialCheckpoint? _currentCheckpoint;
    private Vector3? _wantedDestination;

    public required TutorialCheckpoint[] Checkpoints { get; init; }

    public required TutorialCarParkArea CarParkArea { get; init; }

    /// <summary>On the way that is shown: the nearest lane may lead back to where the learner came from.</summary>
    public LanePoint? RespawnPlace =>
        GPSSystem.InstanceOrNull?.Line is { IsShown: true } way ? PathFindingData.Instance.LaneAt(way.Points[way.StartPoint]) : null;

    /// <summary>Starts the way at its beginning.</summary>
    public void SetupPath()
    {
        Reset();
        foreach (var checkpoint in Checkpoints)
            _checkpoints.Enqueue(checkpoint);
        SelectNextCheckpoint();
    }

    protected override void OnCreated() => Listen(Topics.Level.HOT_RELOAD_RESET_UI, Reset);

    protected override void OnStarted() => Reset();

    // A GPS that is still searching refuses: until it accepts, it would go on leading to the old place.
    protected override void OnFrame()
    {
        if (_wantedDestination is { } place && GPSSystem.InstanceOrNull?.SetDestination(place) == true)
            _wantedDestination = null;
    }

    private void Reset()
    {
        StopListening();
        _checkpoints.Clear();
        _wantedDestination = null;
        GPSSystem.InstanceOrNull?.RemoveDestination();
        CarParkArea.Object.Active = false;
        CarParkArea.Setup();
    }

    private void SelectNextCheckpoint()
    {
        StopListening();
        if (_checkpoints.TryDequeue(out _currentCheckpoint))
        {
            _currentCheckpoint.CheckpointReached += SelectNextCheckpoint;
            _wantedDestination = _currentCheckpoint.Destination;
            return;
        }

        CarParkArea.Object.Active = true;
        _wantedDestination = CarParkArea.Transform.Position;
    }

    private void StopListening()
    {
        if (_currentCheckpoint.Alive is { } current)
            current.CheckpointReached -= SelectNextCheckpoint;
        _currentCheckpoint = null;
    }
}
