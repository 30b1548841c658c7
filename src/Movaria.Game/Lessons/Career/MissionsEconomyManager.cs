using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Online;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Career;

/// <summary>What lessons pay.</summary>
public sealed class MissionsEconomyManager : Manager<MissionsEconomyManager>
{
    private const int DefaultCredits = 500,
        DefaultMaxCredits = 1000;

    [Inject]
    private MissionsCatalog _missionsCatalog;

    public MissionEconomyData GetMissionEconomyData(string mapId, VehicleType vehicleType, int missionIndex)
    {
        var mission = _missionsCatalog.GetMissionConfiguration(vehicleType, mapId, missionIndex);
        return new(mapId, mission?.Id ?? -1, vehicleType, mission?.MinCredits ?? DefaultCredits, mission?.MaxCredits ?? DefaultMaxCredits);
    }

    public int GetWeatherBonus() => _missionsCatalog.WeatherBonus;

    public IReadOnlyList<float> GetStarsThresholds() => _missionsCatalog.StarThresholds;

    public IReadOnlyList<float> GetStarsBonuses() => _missionsCatalog.StarBonuses;
}
