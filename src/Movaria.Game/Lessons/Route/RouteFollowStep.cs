using Movaria.Game.Core;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Running;
using static Movaria.Game.Lessons.Running.MissionPipelineConstants;

namespace Movaria.Game.Lessons.Route;

/// <summary>The drive to the next event, which it makes ready.</summary>
public sealed class RouteFollowStep : MissionStep
{
    private readonly RouteModel _currentData = Repository.Instance.Get<RouteModel>();
    private PathPointList _route = null!;
    private List<Vector3> _completePath = [];
    private List<int> _pathNodeIDs = [];
    private RouteEvent? _pendingRouteEvent;
    private bool _isRouteEventTriggered;

    private int NextNodeID => _currentData.NextNodeID.Value;

    public override bool StartStep(MissionDataPipeline missionData)
    {
        base.StartStep(missionData);
        MissionManager.DebugLog("MISSIONS: RouteFollowStep Start");
        _currentData.IsOnRoute.Set(true);
        _route = missionData.GetRequired<PathPointList>(MISSION_ROUTE);
        _completePath = missionData.GetRequired<List<Vector3>>(MISSION_COMPLETE_PATH);
        _pathNodeIDs = missionData.GetRequired<List<int>>(MISSION_PATH_NODES);
        (_pendingRouteEvent, _isRouteEventTriggered) = (null, false);
        Subscribe(Topics.Mission.MISSION_EVENT_TRIGGERED, OnRouteEventTriggerEnter);
        FindNextNodeID();
        return true;
    }

    public override StepStatus Update()
    {
        if (_isRouteEventTriggered)
            return StepStatus.Success;

        if (NextNodeID < _route.PointCount)
            FindNextNodeID();
        return NextNodeID < _route.PointCount || _pendingRouteEvent.IsAlive ? StepStatus.Running : StepStatus.Success;
    }

    public override void OnEnd() => UnsubscribeAll();

    private void FindNextNodeID()
    {
        if (_completePath.Count == 0)
            return;

        int next = NextNodeID;
        // A point counts as passed once the car is beyond it, not when it is the nearest: its event is still ahead then.
        // The last point is never passed: only its event ends the lesson.
        while (next < _route.PointCount - 1 && next < _pathNodeIDs.Count && _pathNodeIDs[next] < _currentData.SkippedNodes.Value)
            next++;

        if (next == NextNodeID && _pendingRouteEvent.IsAlive)
            return;

        _currentData.NextNodeID.Set(next);
        MissionManager.DebugLog($"MISSIONS: Route next node ID {next}");
        FindNextRouteEvent();
    }

    private void FindNextRouteEvent()
    {
        if (_pendingRouteEvent.Alive is { } pending)
        {
            if (IndexOf(pending) >= NextNodeID)
                return;

            GameHost.Current.Log.Info($"MISSIONS: Skipped route event, will try to find the next one. ({NextNodeID} > {IndexOf(pending)})");
            pending.LazyHide();
        }

        var events = MissionData.GetRequired<Queue<RouteEvent>>(MISSION_ROUTE_EVENTS);
        _pendingRouteEvent = events.FirstOrDefault(routeEvent => IndexOf(routeEvent) >= NextNodeID) ?? events.LastOrDefault();
        _pendingRouteEvent.Alive?.Prepare();
    }

    private void OnRouteEventTriggerEnter(RouteEvent routeEvent)
    {
        MissionData.SetData(MISSION_CURRENT_EVENT, routeEvent);
        if (_pendingRouteEvent.Alive is { } pending)
        {
            _currentData.NextNodeID.Set(IndexOf(pending) + 1);
            MissionManager.DebugLog($"MISSIONS: Route next node ID after event {NextNodeID}");
        }
        else
        {
            GameHost.Current.Log.Info("MISSIONS: Route trigger without pending event! This is quite odd!");
        }

        var steps = new Stack<MissionStep>();
        steps.Push(new RouteEventStep());
        if (NextNodeID < _route.PointCount)
        {
            MissionManager.DebugLog("MISSIONS: Will resume following route");
            steps.Push(new RouteFollowStep());
        }

        MissionData.SetData(STEPS_TO_ADD, steps);
        MissionData.SetData(CLEAR_CURRENT_STEPS, true);
        (_pendingRouteEvent, _isRouteEventTriggered) = (null, true);
    }

    private int IndexOf(RouteEvent routeEvent) => _route.GetPointIndex(routeEvent.Node);
}
