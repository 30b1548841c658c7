using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Progress;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Career;

/// <summary>Which lessons the player has passed, and how well.</summary>
public sealed class ProgressionMissionManager : Manager<ProgressionMissionManager>
{
    [Inject]
    private MissionsCatalog _missionsCatalog;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private Assets _assets;

    [Inject]
    private IUnlocksService _unlocks;
    private Dictionary<string, List<MissionInfo>> _currentMissionsData = [];

    public static string GetMissionProgressionKey(VehicleType vehicleType, string mapName) =>
        vehicleType == VehicleType.Car ? mapName : $"{mapName}_{vehicleType}";

    /// <summary>The saved record's own map: what changes here is written with it.</summary>
    public void SetData(Dictionary<string, List<MissionInfo>> currentMissionsData) => _currentMissionsData = currentMissionsData;

    /// <summary>The better of the old and the new result stays.</summary>
    public void AddMissionInfo(VehicleType vehicleType, string cityName, MissionInfo missionInfo)
    {
        var list = GetListOfMissionInfoForCity(vehicleType, cityName) ?? (_currentMissionsData[GetMissionProgressionKey(vehicleType, cityName)] = []);
        int index = list.FindIndex(info => info.MissionId == missionInfo.MissionId);
        if (index < 0)
            list.Add(missionInfo);
        else if (list[index].NumberOfStars < missionInfo.NumberOfStars)
            list[index] = missionInfo;
    }

    /// <summary>For developers: forgets one list; that of a map's vans has a key of its own.</summary>
    public void CheatClear(string progressKey) => _currentMissionsData.Remove(progressKey);

    public bool HasMissionInfo(VehicleType vehicleType, string cityName, int missionId) => GetMissionInfo(vehicleType, cityName, missionId, out _);

    public bool GetMissionInfo(VehicleType vehicleType, string cityName, int missionId, out MissionInfo missionInfo)
    {
        var list = GetListOfMissionInfoForCity(vehicleType, cityName) ?? [];
        int index = list.FindIndex(info => info.MissionId == missionId);
        missionInfo = index < 0 ? default : list[index];
        return index >= 0;
    }

    public List<MissionInfo>? GetListOfMissionInfoForCity(VehicleType vehicleType, string cityName) =>
        _currentMissionsData.GetValueOrDefault(GetMissionProgressionKey(vehicleType, cityName));

    public int GetTotalStars() => _saves.GetDataHandler<ProgressDataHandler>().GetTotalStars();

    /// <summary>Never more earned than possible, even if a map has lost lessons since.</summary>
    public (int Earned, int Possible) GetStarsOfMap(VehicleType vehicleType, string mapName)
    {
        int possible = 3 * GetNumberOfMissions(vehicleType, mapName);
        return (Math.Min(possible, GetListOfMissionInfoForCity(vehicleType, mapName)?.Sum(info => info.NumberOfStars) ?? 0), possible);
    }

    public (int Earned, int Possible) GetStarsOfAllMaps(VehicleType vehicleType)
    {
        var maps = MapsListsContainer.From(_assets).GetMapsList(GameStateID.Missions).Select(map => GetStarsOfMap(vehicleType, map.MapName)).ToList();
        return (maps.Sum(map => map.Earned), maps.Sum(map => map.Possible));
    }

    public string GetStarsText(VehicleType vehicleType, string mapName)
    {
        var (earned, possible) = GetStarsOfMap(vehicleType, mapName);
        return $"{earned}/{possible}";
    }

    public int GetTotalMissionsCompleted() => _currentMissionsData.Values.Sum(list => list.Count);

    public int GetNumberOfMissions(VehicleType vehicleType, string mapName) => _missionsCatalog.GetNumberOfMissions(vehicleType, mapName);

    public MissionConfiguration? GetMissionConfiguration(VehicleType vehicleType, string mapName, int missionIndex) =>
        _missionsCatalog.GetMissionConfiguration(vehicleType, mapName, missionIndex);

    public int GetExamMaxMistakes() => _missionsCatalog.ExamMaxMistakes;

    public int GetMissionMistakes() => _missionsCatalog.MissionMaxMistakes;

    protected override void OnCreated() =>
        _saves
            .GetDataHandler<ProgressDataHandler>()
            .HandTo(
                data =>
                {
                    SetData(data.currentMissions);
                    KeepOpen(data);
                },
                UntilDestroyed
            );

    private void KeepOpen(ProgressData data)
    {
        int stars = data.currentMissions.Values.Sum(list => list.Sum(info => info.NumberOfStars));
        var entries = _assets.Get<UnlockablesConfig>(UnlockablesConfig.Address).Entries;
        data.openedBefore ??= [.. entries.Where(entry => entry.FormerStars > 0 && stars >= entry.FormerStars).Select(entry => entry.Id)];
        data.openedBefore.ForEach(_unlocks.SetAsUnlocked);
    }
}
