using Movaria.Game.Lessons.Career;
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Choosing;

public enum MissionState
{
    Locked,
    Unlocked,
    Completed,
}

/// <summary>A lesson, and how far the player has got with it.</summary>
public sealed record UIMissionInfoData(MissionConfiguration Mission, MissionState MissionState, int Stars, bool IsExam)
{
    public int MissionIndex => Mission.Id - 1;

    /// <summary>All lessons of a map in their order. Passing one opens the next.</summary>
    public static IReadOnlyList<UIMissionInfoData> AllOf(VehicleType vehicleType, string mapName)
    {
        var progress = ProgressionMissionManager.Instance;
        var missions = GameHost.Current.Get<MissionsCatalog>().GetMissions(vehicleType, mapName);
        return [.. missions.Select(Describe)];

        UIMissionInfoData Describe(MissionConfiguration mission, int index)
        {
            var state =
                progress.GetMissionInfo(vehicleType, mapName, index, out var best) ? MissionState.Completed
                : index == 0 || progress.HasMissionInfo(vehicleType, mapName, index - 1) ? MissionState.Unlocked
                : MissionState.Locked;
            return new(mission, state, best.NumberOfStars, index == missions.Count - 1);
        }
    }

    public string Kind(Strings strings) => Mission.Kind(strings, IsExam);
}
