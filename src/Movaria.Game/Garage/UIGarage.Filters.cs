using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Loading;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

// Which cars are listed: the player's tab, narrowed by what a lesson asks for.
public sealed partial class UIGarage
{
    private static readonly CarFilterType[] TabOrder =
    [
        CarFilterType.All,
        CarFilterType.Owned,
        .. CarCategories.InGarageOrder.Select(GetFilterFromCategory),
        CarFilterType.Special,
        CarFilterType.Custom,
    ];

    /// <summary>By what the player is choosing a car for; null if any vehicle will do.</summary>
    private static CarCategory? AskedCategory =>
        States.Plan.IsInModeSelection
            ? LevelManager.Instance.GetForceCarCategory()?.CarCategory ?? (States.NextState as LevelState)?.RequiredCarCategory
            : null;

    /// <summary>Without the empty ones; none where a single category is asked for.</summary>
    private CarFilterType[] Tabs => AskedCategory is null or CarCategory.Default ? [.. TabOrder.Where(tab => EntriesOf(tab).Count > 0)] : [];

    public static CarFilterType GetFilterFromCategory(CarCategory category) =>
        Enum.TryParse(category.ToString(), out CarFilterType filter) ? filter : CarFilterType.All;

    private void OnFilterApplied(CarFilterType filterType, string preferredId)
    {
        string before = _currentGarageEntry.entryId;
        ApplyFilter(filterType, preferredId);
        if (_currentGarageEntry.entryId == before)
            Show(CurrentVehicleId);
        else
            UpdateActiveCar();
        ShowList();
    }

    /// <summary>Stays with the preferred car if it is listed; else goes to one of the player's, else to the first.</summary>
    private void ApplyFilter(CarFilterType filterType, string preferredId)
    {
        _activeFilter = Tabs.Contains(filterType) ? filterType : CarFilterType.All;
        _filteredEntries = EntriesOf(_activeFilter);
        _currentGarageEntry = _filteredEntries.Find(entry => entry.entryId == preferredId)
            ?? _filteredEntries.Find(entry => entry.isOwned)
            ?? _filteredEntries[0];
    }

    private List<GarageCarEntry> EntriesOf(CarFilterType filterType)
    {
        var all = GarageCarEntryProvider.BuildEntries(
            Catalogue.GetGarageCars(),
            Inventory.GetOwnedCarInstances().Where(copy => Catalogue.GetCarRepo(copy.baseCarId) is not null),
            Inventory.HasCar,
            id => Catalogue.GetCarRepo(id)?.Design.Name
        );
        var allowed = AskedCategory is { } asked ? all.FindAll(entry => Catalogue.GetCarCategory(entry.baseCarId).Meets(asked)) : all;

        return filterType == CarFilterType.Special
            ? allowed.FindAll(entry => !entry.isCustomInstance && Catalogue.IsCarSpecial(entry.baseCarId))
            : GarageCarEntryProvider.FilterEntries(allowed.Count > 0 ? allowed : all, filterType, id =>
                GetFilterFromCategory(Catalogue.GetCarCategory(id))
            );
    }
}
