using Movaria.Game.Lessons.Running;

namespace Movaria.Game.Lessons.Start;

/// <summary>Holds the conditions that must all be met before a mission starts, one of each class.</summary>
public sealed class MissionsValidator
{
    private readonly Dictionary<Type, BaseMissionCondition> _missionConditions = [];

    public void AddCondition<T>(params MissionType[] targetMissionTypes)
        where T : BaseMissionCondition, new()
    {
        _missionConditions.TryAdd(typeof(T), new T());
        _missionConditions[typeof(T)].TargetMissions.UnionWith(targetMissionTypes);
    }

    public bool HasCondition<T>() => _missionConditions.ContainsKey(typeof(T));

    public bool RemoveCondition<T>() => _missionConditions.Remove(typeof(T));

    public bool CheckMission(MissionType type, MissionDataPipeline missionData) =>
        _missionConditions
            .Values.Where(condition => condition.IsGenericCondition || condition.TargetMissions.Contains(type))
            .All(condition => condition.Check(type, missionData));
}
