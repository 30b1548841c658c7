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

/// <summary>The player sits in the car. It is always met, since a lesson puts him there and has no way to get out.</summary>
public sealed class PlayerInCarCondition : BaseMissionCondition
{
    public override bool Check(MissionType type, MissionDataPipeline missionData) => true;
}

/// <summary>The car stands still. It is always met, since the level puts the car into the start area at rest.</summary>
public sealed class CarStoppedCondition : BaseMissionCondition
{
    public override bool Check(MissionType type, MissionDataPipeline missionData) => true;
}

/// <summary>For a mission that can be begun from afar: the car is at most 750 m from the start area. Lessons begin inside it.</summary>
public sealed class MaxRangeCondition : BaseMissionCondition
{
    private const float MAX_RANGE_SQUARED = 562500;

    public override bool Check(MissionType type, MissionDataPipeline missionData) =>
        missionData.GetDataOrDefault<VehicleController?>(MissionPipelineConstants.PLAYER_CAR, null).Alive is { } car
        && missionData.GetData(MissionPipelineConstants.START_AREA_POSITION, out Vector3 area)
        && Vector3.DistanceSquared(car.Transform.Position, area) <= MAX_RANGE_SQUARED;
}

/// <summary>Never met: for a mode that has to keep missions of some types from starting.</summary>
public sealed class DisableMissions : BaseMissionCondition
{
    public override bool IsGenericCondition => false;

    public override bool Check(MissionType type, MissionDataPipeline missionData) => false;
}
