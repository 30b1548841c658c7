/*
 * Keeps condition objects in a table keyed by their class and asks them whether a mission may
 * start. AddCondition, and Change behind the two target methods, edit the mission types on a held
 * condition. CheckMission reads those types only for conditions that aren't generic.
 */
using System.Diagnostics.CodeAnalysis;
using Movaria.Game.Lessons.Running;

namespace Movaria.Game.Lessons.Start;

/// <summary>Holds the conditions that must all be met before a mission starts, one of each class.</summary>
public sealed class MissionsValidator
{
    private readonly Dictionary<Type, BaseMissionCondition> _missionConditions = [];

    public void AddCondition<T>(params MissionType[] targetMissionTypes)
        where T : BaseMissionCondition, new()
    {
        // A repeated call keeps the first instance and merges the types: adding one type, then
        // another, leaves one condition with both targets.
        _missionConditions.TryAdd(typeof(T), new T());
        _missionConditions[typeof(T)].TargetMissions.UnionWith(targetMissionTypes);
    }

    public bool HasCondition<T>() => _missionConditions.ContainsKey(typeof(T));

    public bool RemoveCondition<T>() => _missionConditions.Remove(typeof(T));

    /// <returns>False if no such condition is held.</returns>
    public bool GetTargetMissionsForCondition<T>([NotNullWhen(true)] out IReadOnlySet<MissionType>? missionTypes) =>
        (missionTypes = _missionConditions.GetValueOrDefault(typeof(T))?.TargetMissions) is not null;

    /// <inheritdoc cref="GetTargetMissionsForCondition"/>
    public bool AddTargetMissionsForCondition<T>(params MissionType[] missionTypes) => Change<T>(targets => targets.UnionWith(missionTypes));

    /// <inheritdoc cref="GetTargetMissionsForCondition"/>
    public bool RemoveTargetMissionsForCondition<T>(params MissionType[] missionTypes) => Change<T>(targets => targets.ExceptWith(missionTypes));

    /// <summary>
    /// If no condition applies, All is true for the empty sequence and the mission may start; so
    /// DisableMissions without targets blocks nothing.
    /// </summary>
    public bool CheckMission(MissionType type, MissionDataPipeline missionData) =>
        _missionConditions
            .Values.Where(condition => condition.IsGenericCondition || condition.TargetMissions.Contains(type))
            .All(condition => condition.Check(type, missionData));

    /// <summary>
    /// False means that no condition of this class is held and the change wasn't run.
    /// </summary>
    private bool Change<T>(Action<HashSet<MissionType>> change)
    {
        if (!_missionConditions.TryGetValue(typeof(T), out var condition))
            return false;

        change(condition.TargetMissions);
        return true;
    }
}
