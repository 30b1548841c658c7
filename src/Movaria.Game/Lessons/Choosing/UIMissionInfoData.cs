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
public sealed record UIMissionInfoData(MissionConfiguration Mission, MissionState MissionState, int Stars)
{
    public int MissionIndex => Mission.Place - 1;

    /// <summary>A car is lent for it, once.</summary>
    public bool IsSpecialCar => Mission.HasTestDriveCar && MissionState != MissionState.Completed;

    /// <summary>All lessons of a map in their order. Passing one opens the next.</summary>
    public static IReadOnlyList<UIMissionInfoData> AllOf(VehicleType vehicleType, string mapName)
    {
        var progress = ProgressionMissionManager.Instance;
        var catalog = GameHost.Current.Get<MissionsCatalog>();
        var missions = catalog.GetMissions(vehicleType, mapName);
        return [.. missions.Select(Describe)];

        UIMissionInfoData Describe(MissionConfiguration mission, int index)
        {
            // A lesson that has been added since, with a higher number, locks none that was open before.
            var before = missions.Take(index).LastOrDefault(other => other.Id < mission.Id);
            var state =
                progress.GetMissionInfo(vehicleType, mapName, mission.Id, out var best) ? MissionState.Completed
                : before is null || progress.HasMissionInfo(vehicleType, mapName, before.Id) ? MissionState.Unlocked
                : MissionState.Locked;
            return new(mission, state, best.NumberOfStars);
        }
    }
}
