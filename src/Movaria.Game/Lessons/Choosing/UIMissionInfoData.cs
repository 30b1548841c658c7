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

    /// <summary>A car is lent for it, once.</summary>
    public bool IsSpecialCar => Mission.HasTestDriveCar && MissionState != MissionState.Completed;

    /// <summary>All lessons of a map in their order. Passing one opens the next.</summary>
    public static IReadOnlyList<UIMissionInfoData> AllOf(VehicleType vehicleType, string mapName)
    {
        var progress = ProgressionMissionManager.Instance;
        var catalog = GameHost.Current.Get<MissionsCatalog>();
        var missions = catalog.GetMissions(vehicleType, mapName);
        int exam = catalog.GetNumberOfMissions(vehicleType, mapName);
        return [.. missions.Select(Describe)];

        UIMissionInfoData Describe(MissionConfiguration mission, int place)
        {
            var state =
                progress.GetMissionInfo(vehicleType, mapName, mission.Id - 1, out var best) ? MissionState.Completed
                : place == 0 || progress.HasMissionInfo(vehicleType, mapName, missions[place - 1].Id - 1) ? MissionState.Unlocked
                : MissionState.Locked;
            return new(mission, state, best.NumberOfStars, mission.Id == exam);
        }
    }

    public string Kind(Strings strings) => Mission.Kind(strings, IsExam);
}
