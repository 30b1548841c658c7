using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Running;

namespace Movaria.Game.Lessons.Route;

/// <summary>Runs the event that the car has driven into.</summary>
public sealed class RouteEventStep : MissionStep
{
    public RouteEvent? RouteEvent { get; private set; }

    public override bool StartStep(MissionDataPipeline missionData)
    {
        base.StartStep(missionData);
        MissionManager.DebugLog("MISSIONS: RouteEventStep StartStep");
        if (!missionData.GetData<RouteEvent>(MissionPipelineConstants.MISSION_CURRENT_EVENT, out var routeEvent) || !routeEvent.IsAlive)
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
        if (RouteEvent.Alive?.ProcessEvent() is true)
            return StepStatus.Running;

        RouteEvent.Alive?.EndEvent();
        return StepStatus.Success;
    }
}
