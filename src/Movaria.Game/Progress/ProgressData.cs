using Movaria.Game.Progress.Goals;
using Movaria.Game.Saving;

namespace Movaria.Game.Progress;

public sealed class ProgressData : IPersistentData
{
    public Dictionary<string, Milestone> milestones = [];

    public SelectedDailyObjectives selectedDailyObjectives = new();

    /// <summary>The passed lessons of each map and vehicle type.</summary>
    public Dictionary<string, List<MissionInfo>> currentMissions = [];

    public PlayerStats playerStats = new();

    /// <summary>A car id; at first that of the catalogue's starter car.</summary>
    public string selectedCarName = "tumble";

    /// <summary>Set while a custom copy of that car is selected.</summary>
    public string? selectedCarInstanceId;

    /// <summary>What fewer stars than today had opened. Null in saves of that time.</summary>
    public List<string>? openedBefore;
}

public sealed class ProgressDataHandler : PersistentDataHandler<ProgressData>
{
    public string GetSelectedCarName() => Data.selectedCarName;

    public string? GetSelectedCarInstanceId() => Data.selectedCarInstanceId;

    /// <param name="copyId">Null for the catalogue's car itself.</param>
    public void SelectCar(string name, string? copyId = null)
    {
        (Data.selectedCarName, Data.selectedCarInstanceId) = (name, copyId);
        SaveData();
    }

    public Dictionary<string, List<MissionInfo>> GetCurrentMissions() => Data.currentMissions;

    /// <summary>A car has gone from one player to another.</summary>
    public void CountTradedCar()
    {
        Data.playerStats.MultiplayerCarsTraded++;
        SaveData();
    }

    public int GetTotalStars() => Data.currentMissions.Values.Sum(list => list.Sum(info => info.NumberOfStars));
}
