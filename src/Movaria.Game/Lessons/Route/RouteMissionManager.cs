using Movaria.Game.City.Respawn;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Lessons.Running;
using Movaria.Game.Navigation;
using Movaria.Game.Rules;
using Movaria.Game.States;
using Movaria.Roads.Network;
using static Movaria.Game.Lessons.Running.MissionPipelineConstants;

namespace Movaria.Game.Lessons.Route;

/// <summary>Runs a driving lesson: along a route, from event to event. It shows the way, and leads a car that has left it back.</summary>
public sealed class RouteMissionManager : GenericMissionTypeManager, IRespawnGuide
{
    private const string goingOffRouteReason = "GOING_OFF_ROUTE";

    private readonly List<RouteEvent> _currentRouteEvents = [];
    private List<Vector3> _path = [];
    private (LessonRoute? Route, int From, int To) _shown;

    public override MissionType MissionType => MissionType.Route;

    /// <summary>Where the car is on its route; null between lessons.</summary>
    public RouteProgress? Progress => MissionData.GetData<RouteProgress>(MISSION_ROUTE, out var progress) ? progress : null;

    /// <summary>The event that the car is in, if any.</summary>
    public RouteEvent? RunningEvent => (CurrentStep as RouteEventStep)?.RouteEvent;

    public LanePoint? RespawnPlace => Progress?.RespawnPlace;

    private static int goingOffRoutePenalty => RewardPenaltyManager.GetKey(nameof(goingOffRoutePenalty));

    public override void Initialize()
    {
        base.Initialize();
        MissionSteps.Clear();
        MissionSteps.Enqueue(new RouteFollowStep());
    }

    public override void UpdateMission()
    {
        // Before the steps: off the route no event begins.
        if (Progress is { } progress && LevelManager.Instance.PlayerCar.Alive is { } car)
        {
            bool wasOff = progress.IsOff;
            progress.Track(car);
            if (progress.IsOff && !wasOff)
                Leave(progress);
        }

        base.UpdateMission();
        if (Progress is { IsOff: false } followed)
            ShowWay(followed);
    }

    protected override void PrepareMission()
    {
        MissionManager.DebugLog("MISSIONS: Route Mission Preparation");
        MissionData.SetData(MISSION_ROUTE, new RouteProgress(MissionData.GetRequired<PathPointList>(MISSION_ROUTE)));
        _currentRouteEvents.AddRange(Object.GetAllInChildren<RouteEvent>(Include.Inactive));
        foreach (var routeEvent in _currentRouteEvents)
            routeEvent.Initialize();
    }

    protected override void CompleteMission()
    {
        MissionData.RemoveData<RouteProgress>(MISSION_ROUTE);
        _shown = default;
        GPSSystem.InstanceOrNull?.RemoveDestination();
        foreach (var routeEvent in _currentRouteEvents.Where(routeEvent => routeEvent.IsAlive))
        {
            routeEvent.Cleanup();
            routeEvent.Hide();
        }

        _currentRouteEvents.Clear();
    }

    private void Leave(RouteProgress progress)
    {
        // Who overshoots the end has followed the route, and like one who drives back along it he looks for a place to turn round.
        if (progress is { IsPastEnd: false, IsGoingBack: false })
            MissionManager.Instance.PenalizePlayerCredits(goingOffRoutePenalty, goingOffRouteReason);
        GPSSystem.Instance.RemoveDestination();
        GPSSystem.Instance.LeadTo(progress.WaysBack);
        _shown = default;
    }

    private void ShowWay(RouteProgress progress)
    {
        // Arrows lead only forwards. Who had left the route may still see those that led him back.
        if (RunningEvent is { IsToReverse: true })
        {
            var nothing = (progress.Route, 0, 0);
            if (_shown != nothing)
                GPSSystem.Instance.RemoveDestination();
            _shown = nothing;
            return;
        }

        var (line, route) = (GPSSystem.Instance.Line, progress.Route);
        // To the place itself, or past it to where the car has to reverse from.
        float end = progress.Goal is { } goal ? MathF.Max(goal.Stretch.At, goal.ReturnAt) : route.Length;
        var next = (Route: route, From: progress.Node, To: route.NodeAt(end));
        if (next == _shown)
            return;

        // The player may have asked the map for a way of his own: it stays until he gets on.
        if (line.Points != _path || (next.Route, next.To) != (_shown.Route, _shown.To))
        {
            _path = [.. route.Nodes.Take(next.To + 1).Select(node => node.worldPosition)];
            GPSSystem.Instance.RemoveDestination();
            GPSSystem.Instance.SetCurrentPath(_path, dynamicPath: false);
            line.GoalKey = progress.Goal?.PlaceKey ?? GPSLineRenderer.Destination;
        }

        line.StartPoint = next.From;
        _shown = next;
    }
}
