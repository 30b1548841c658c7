using Movaria.Game.Lessons.Loading;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Online;
using Movaria.Game.States;
using Movaria.Game.Towing;

namespace Movaria.Game.Lessons.Catalogue;

/// <summary>
/// All lessons, and how they are scored. A lesson is a file in <c>content/lessons/map/vehicle type</c>; the names of
/// the files give the order. A damaged lesson is left out, and its place stays free.
/// </summary>
public sealed class MissionsCatalog(Assets assets) : IMapRestrictions
{
    private readonly Scoring _scoring = assets.Read<Scoring>("lessons/scoring");
    private readonly Dictionary<(VehicleType, string), MissionConfiguration[]> _missions = [];

    public int ExamMaxMistakes => _scoring.examMaxMistakes;

    public int MissionMaxMistakes => _scoring.missionMaxMistakes;

    /// <summary>Where three, two and one star begin, in percent of the mistakes allowed.</summary>
    public IReadOnlyList<float> StarThresholds => _scoring.starThresholds;

    /// <summary>What one, two and three stars multiply the credits by.</summary>
    public IReadOnlyList<float> StarBonuses => _scoring.starBonuses;

    public int WeatherBonus => _scoring.weatherBonus;

    public IReadOnlyList<MissionConfiguration> GetMissions(VehicleType vehicleType, string? mapName)
    {
        if (string.IsNullOrEmpty(mapName))
            return [];
        if (!_missions.TryGetValue((vehicleType, mapName), out var missions))
            _missions[(vehicleType, mapName)] = missions = [
                .. assets.AddressesIn($"lessons/{mapName}/{vehicleType}").Select(Read).OfType<MissionConfiguration>(),
            ];
        return missions;
    }

    /// <summary>With the damaged ones; 0 if the map has no lessons that could be driven.</summary>
    public int GetNumberOfMissions(VehicleType vehicleType, string mapName) =>
        GetMissions(vehicleType, mapName).Count == 0 ? 0 : assets.AddressesIn($"lessons/{mapName}/{vehicleType}").Count;

    public MissionConfiguration? GetMissionConfiguration(VehicleType vehicleType, string mapName, int missionIndex) =>
        GetMissions(vehicleType, mapName).FirstOrDefault(mission => mission.Place == missionIndex + 1);

    public void UpdateMissionReward(VehicleType vehicleType, string mapName, int missionId, int minCredits, int maxCredits) =>
        GetMissions(vehicleType, mapName).FirstOrDefault(mission => mission.Id == missionId)?.SetCredits(minCredits, maxCredits);

    public MapRestrictionsData? GetMapRestriction(string mapName) => _scoring.mapRestrictions.Find(restriction => restriction.Name == mapName);

    /// <summary>An empty list replaces nothing: everybody would get one star and no bonus.</summary>
    public void ApplyRemoteConfig(MissionEconomyRemoteConfig? record)
    {
        if (record?.starBonuses is { Length: > 0 } bonuses)
            _scoring.starBonuses = [.. bonuses];
        if (record?.starThresholds is { Length: > 0 } thresholds)
            _scoring.starThresholds = [.. thresholds];
        foreach (var change in record?.MissionsEconomyOverrides ?? [])
            UpdateMissionReward(change.VehicleType, change.Map, change.Index, change.Credits, change.MaxCredits);
    }

    private MissionConfiguration? Read(string address, int index)
    {
        try
        {
            _ = assets.Read<LessonPlan>(address);
            var mission = assets.Read<MissionConfiguration>(address) with { Place = index + 1, MissionReference = address };
            return mission with { TrailerPrefabs = [.. mission.TrailerPrefabs.Where(trailer => Exists(trailer, address))] };
        }
        catch (InvalidDataException fault)
        {
            assets.LeaveOut(address, fault);
            return null;
        }
    }

    /// <summary>A lesson goes on without a trailer that nobody has described.</summary>
    private bool Exists(string trailer, string lesson)
    {
        string address = $"{TrailerFactory.Folder}/{trailer}";
        if (assets.AddressesIn(TrailerFactory.Folder).Contains(address))
            return true;

        assets.LeaveOut(address, new InvalidDataException($"{lesson}.json: there is no trailer \"{trailer}\""));
        return false;
    }

    private sealed class Scoring
    {
        public int examMaxMistakes { get; init; } = 3;
        public int missionMaxMistakes { get; init; } = 6;
        public List<float> starThresholds { get; set; } = [0, 33.3f, 66.6f];
        public List<float> starBonuses { get; set; } = [1.1f, 1.2f, 1.3f];
        public int weatherBonus { get; init; } = 50;
        public List<MapRestrictionsData> mapRestrictions { get; init; } = [];
    }
}
