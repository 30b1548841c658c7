using Movaria.Game.Driving;
using Movaria.Game.Lessons.Running;

namespace Movaria.Game.Lessons.Start;

public abstract class BaseMissionCondition
{
    public HashSet<MissionType> TargetMissions { get; } = [];

    /// <summary>A generic one holds for all types of mission, any other for its targets.</summary>
    public virtual bool IsGenericCondition => true;

    public abstract bool Check(MissionType type, MissionDataPipeline missionData);
}

/// <summary>Always met: the player never leaves the car.</summary>
public sealed class PlayerInCarCondition : BaseMissionCondition
{
    public override bool Check(MissionType type, MissionDataPipeline missionData) => true;
}

/// <summary>Always met: the car is put into the start area at rest.</summary>
public sealed class CarStoppedCondition : BaseMissionCondition
{
    public override bool Check(MissionType type, MissionDataPipeline missionData) => true;
}

public sealed class MaxRangeCondition : BaseMissionCondition
{
    private const float MAX_RANGE_SQUARED = 562500;

    public override bool Check(MissionType type, MissionDataPipeline missionData) =>
        missionData.GetDataOrDefault<VehicleController?>(MissionPipelineConstants.PLAYER_CAR, null).Alive is { } car
        && missionData.GetData(MissionPipelineConstants.START_AREA_POSITION, out Vector3 area)
        && Vector3.DistanceSquared(car.Transform.Position, area) <= MAX_RANGE_SQUARED;
}

public sealed class DisableMissions : BaseMissionCondition
{
    public override bool IsGenericCondition => false;

    public override bool Check(MissionType type, MissionDataPipeline missionData) => false;
}
