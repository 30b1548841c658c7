using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Running;
using static Movaria.Game.Lessons.Running.MissionPipelineConstants;

namespace Movaria.Game.Lessons.Route;

/// <summary>Runs the event that the car has driven into.</summary>
public sealed class RouteEventStep : MissionStep
{
    /// <summary>Metres that a car may roll back without losing its event.</summary>
    private const float RollingBack = 5;

    public RouteEvent? RouteEvent { get; private set; }

    public override bool StartStep(MissionDataPipeline missionData)
    {
        base.StartStep(missionData);
        MissionManager.DebugLog("MISSIONS: RouteEventStep StartStep");
        if (!missionData.GetData<RouteEvent>(MISSION_CURRENT_EVENT, out var routeEvent) || !routeEvent.IsAlive)
        {
            GameHost.Current.Log.Error("MISSIONS: RouteEvent is null");
            return false;
        }

        RouteEvent = routeEvent;
        routeEvent.StartEvent(missionData);
        return true;
    }

    public override StepStatus Update()
    {
        if (RouteEvent.Alive is not { } routeEvent)
            return StepStatus.Success;

        var progress = MissionData.GetRequired<RouteProgress>(MISSION_ROUTE);
        var state = Process(routeEvent, progress);
        if (state == EventState.Running)
            return StepStatus.Running;

        progress.Settle(routeEvent, state);
        routeEvent.EndEvent();
        if (state == EventState.Done && routeEvent.NextPoints.Alive is { } next)
            MissionData.SetData(MISSION_ROUTE, new RouteProgress(next));
        return StepStatus.Success;
    }

    private static EventState Process(RouteEvent routeEvent, RouteProgress progress)
    {
        if (progress.HasPassed(routeEvent))
            return routeEvent.OnPassed();
        // What happens only once takes its course while the car backs away from it.
        bool goesOn = progress.IsIn(routeEvent, RollingBack) || routeEvent.HappensOnce && !progress.IsOff;
        if (!goesOn)
            return routeEvent.HappensOnce ? EventState.Done : EventState.Ahead;
        return routeEvent.ProcessEvent() ? EventState.Running : EventState.Done;
    }
}
