using Movaria.Game.City.Respawn;
using Movaria.Game.Navigation;
using Movaria.Game.States;
using Movaria.Roads.Network;

namespace Movaria.Game.Tutorial.World;

/// <summary>Leads the learner from checkpoint to checkpoint, and then to the bay.</summary>
public sealed class TutorialCheckpointsController : Component, IRespawnGuide
{
    /// <summary>Metres before the next place: enough to line up the car with the bay.</summary>
    private const float RunUp = 18;

    /// <summary>Metres beside the way. The middle of a junction is nearer.</summary>
    private const float Astray = 20;

    private readonly Queue<TutorialCheckpoint> _checkpoints = [];
    private TutorialCheckpoint? _currentCheckpoint;
    private Lane[] _toNext = [];
    private bool _isLeading;

    public required TutorialCheckpoint[] Checkpoints { get; init; }

    public required TutorialCarParkArea CarParkArea { get; init; }

    /// <summary>The lanes from the start to the bay.</summary>
    public required Lane[] Way { get; init; }

    /// <summary>A place on the route, before the next checkpoint. The lane nearest to the car may lead away from the route.</summary>
    public LanePoint? RespawnPlace
    {
        get
        {
            var next = Nearest(Way, NextPlace);
            var place = Nearest(_toNext, LevelManager.Instance.CarPosition);
            return place.Lane == next.Lane ? place with { Along = MathF.Min(place.Along, next.Along - RunUp) } : place;
        }
    }

    private Vector3 NextPlace => _currentCheckpoint.Alive?.Destination ?? CarParkArea.Transform.Position;

    /// <summary>Starts the way at its beginning.</summary>
    public void SetupPath()
    {
        Reset();
        foreach (var checkpoint in Checkpoints)
            _checkpoints.Enqueue(checkpoint);
        SelectNextCheckpoint();
        _isLeading = true;
    }

    protected override void OnCreated() => Listen(Topics.Level.HOT_RELOAD_RESET_UI, Reset);

    protected override void OnStarted() => Reset();

    protected override void OnFrame()
    {
        if (!_isLeading)
            return;

        // If the player has left the route, the shortest way to the bay may miss the next checkpoint, so that is the
        // destination first.
        GPSSystem.InstanceOrNull?.LeadTo(HasStrayed() ? NextPlace : CarParkArea.Transform.Position);
    }

    private static LanePoint Nearest(Lane[] lanes, Vector3 place) =>
        lanes
            .Select(lane =>
            {
                var (along, offset) = lane.Curve.Project(place);
                return new LanePoint(lane, along, offset);
            })
            .MinBy(point => point.Offset);

    private bool HasStrayed()
    {
        var car = LevelManager.Instance.CarPosition;
        foreach (var lane in _toNext)
        {
            if (lane.Curve.Project(car).Offset < Astray)
                return false;
        }

        return true;
    }

    private void Reset()
    {
        StopListening();
        _checkpoints.Clear();
        (_isLeading, _toNext) = (false, Way);
        GPSSystem.InstanceOrNull?.RemoveDestination();
        CarParkArea.Object.Active = false;
        CarParkArea.Setup();
    }

    private void SelectNextCheckpoint()
    {
        StopListening();
        if (_checkpoints.TryDequeue(out _currentCheckpoint))
            _currentCheckpoint.CheckpointReached += SelectNextCheckpoint;
        else
            CarParkArea.Object.Active = true;
        _toNext = Way[..(Array.IndexOf(Way, Nearest(Way, NextPlace).Lane) + 1)];
    }

    private void StopListening()
    {
        if (_currentCheckpoint.Alive is { } current)
            current.CheckpointReached -= SelectNextCheckpoint;
        _currentCheckpoint = null;
    }
}
