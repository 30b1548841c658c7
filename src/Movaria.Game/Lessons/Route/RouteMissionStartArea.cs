using Movaria.Game.Lessons.Running;
using Movaria.Game.Lessons.Start;

namespace Movaria.Game.Lessons.Route;

public sealed class RouteMissionStartArea : StartMissionArea
{
    /// <summary>The events stand below its object, in route order.</summary>
    public required PathPointList RoutePath { get; init; }

    public override MissionType Type => MissionType.Route;

    protected override MissionDataPipeline GetMissionData()
    {
        var data = base.GetMissionData();
        data.SetData(MissionPipelineConstants.PLAYER_CAR_POSITION, Transform.Position);
        data.SetData(MissionPipelineConstants.MISSION_ROUTE, RoutePath);
        return data;
    }
}
