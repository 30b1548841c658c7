using Movaria.Game.States;

namespace Movaria.Game.Lessons.Catalogue;

/// <summary>
/// The lessons of one map by their places. Who asks for one that the map lacks gets another, if there is any. The game itself asks
/// <see cref="MissionsCatalog"/>, and makes none of these.
/// </summary>
public sealed class MapLoadableMissions(MissionsCatalog catalog, string mapName)
{
    public static string GetMissionId(int missionNumber) => $"Mission_{missionNumber}";

    /// <returns>The address of its file.</returns>
    public string? GetMission(string id)
    {
        var types = Enum.GetValues<VehicleType>();
        string? found = Find(id, types) ?? Find(GetMissionId(1), types) ?? Find(null, types);
        if (found is null)
            GameHost.Current.Log.Error("Failed to get fallback mission!");
        return found;
    }

    public string? GetMission(int missionNumber) => GetMission(GetMissionId(missionNumber));

    /// <summary>Rather one for another vehicle than none.</summary>
    public string? GetMission(string id, VehicleType vehicleType) => Find(id, vehicleType) ?? GetMission(id);

    public string? GetMission(int missionNumber, VehicleType vehicleType) => GetMission(GetMissionId(missionNumber), vehicleType);

    /// <param name="id">Null for any.</param>
    private string? Find(string? id, params ReadOnlySpan<VehicleType> types)
    {
        foreach (var type in types)
        {
            if (catalog.GetMissions(type, mapName).FirstOrDefault(mission => id is null || GetMissionId(mission.Place) == id) is { } found)
                return found.MissionReference;
        }

        return null;
    }
}
