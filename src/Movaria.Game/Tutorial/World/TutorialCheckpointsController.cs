using Movaria.Game.City.Respawn;
using Movaria.Game.Core;
using Movaria.Game.Navigation;
using Movaria.Game.States;
using Movaria.Roads.Network;

namespace Movaria.Game.Tutorial.World;

/// <summary>Leads the learner from checkpoint to checkpoint, and then to the bay.</summary>
public sealed class TutorialCheckpointsController : Component, IRespawnGuide
{
    /// <summary>Metres before the next place: enough to line up the car with the bay.</summary>
    private const float RunUp = 18;

    private readonly Queue<TutorialCheckpoint> _checkpoints = [];
    private TutorialCheckpoint? _currentCheckpoint;
    private Vector3? _wantedDestination;

    public required TutorialCheckpoint[] Checkpoints { get; init; }

    public required TutorialCarParkArea CarParkArea { get; init; }

    /// <summary>The lanes from the start to the bay.</summary>
    public required Lane[] Way { get; init; }

    /// <summary>On the way, before the place that comes next: the lane nearest to the car may lead away from it.</summary>
    public LanePoint? RespawnPlace
    {
        get
        {
            var next = Nearest(Way, _currentCheckpoint.Alive?.Destination ?? CarParkArea.Transform.Position);
            var place = Nearest(Way[..(Array.IndexOf(Way, next.Lane) + 1)], LevelManager.Instance.CarPosition);
            return place.Lane == next.Lane ? place with { Along = MathF.Min(place.Along, next.Along - RunUp) } : place;
        }
    }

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

    private static LanePoint Nearest(Lane[] lanes, Vector3 place) =>
        lanes
            .Select(lane =>
            {
                var (along, offset) = lane.Curve.Project(place);
                return new LanePoint(lane, along, offset);
            })
            .MinBy(point => point.Offset);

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
