using Movaria.Engine.Window;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Carousel;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Livery.Moderation;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Screens;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

/// <summary>The screen on which cars are looked at, bought, selected and driven off. This part keeps which one that is.</summary>
public sealed partial class UIGarage : BaseScreen, IFramesCar
{
    [Inject]
    private CarRigs _rigs;

    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private OwnedCarInstanceResolver _ownedCars;

    [Inject]
    private NewItemsHolder _newItems;

    [Inject]
    private DefaultCarIcons _icons;

    [Inject]
    private Display _display;

    [Inject]
    private OfferDiscountStates _offers;

    [Inject]
    private LiveryModerationService _moderation;

    private GarageCarEntry _currentGarageEntry = null!;
    private List<GarageCarEntry> _filteredEntries = [];
    private CarFilterType _activeFilter;
    private bool _isLeftBackwards;

    /// <summary>The id of the browsed car, whatever kit it wears.</summary>
    public string CurrentCar => _currentGarageEntry.baseCarId;

    /// <summary>The browsed car or body kit; the stand follows within moments.</summary>
    public string CurrentVehicleId { get; private set; } = "";

    public IReadOnlyList<GarageCarEntry> FilteredEntries => _filteredEntries;

    public override Enum[] OpenedBy => [MainMenuScreen.Action.Garage, Departure.Action.ChooseCar];

    public override bool LetsViewTurn => true;

    public override bool HasRoomInBar => true;

    public override bool CanLeave => Inventory.OwnsAnyCar();

    public CarFraming Framing => CarFraming.Browsing;

    private static InventoryManager Inventory => InventoryManager.Instance;
    private static CarsManager Catalogue => CarsManager.Instance;
    private static GarageCarSpawner Spawner => GarageCarSpawner.Instance;
    private static GameStateManager States => GameStateManager.Instance;

    private int CurrentIndex => _filteredEntries.IndexOf(_currentGarageEntry);

    /// <summary>The car itself, whatever kit is being tried on it.</summary>
    private bool OwnsCurrentEntry => _currentGarageEntry.isCustomInstance || Inventory.HasCar(CurrentCar);

    private bool OwnsCurrentVehicle => _currentGarageEntry.isCustomInstance || CarPurchase.IsOwned(CurrentVehicleId);

    private bool CanCustomizeCurrentGarageEntry => _currentGarageEntry.isCustomInstance ? _currentGarageEntry.isEditable : OwnsCurrentVehicle;

    public void NextCar() => Browse(Neighbour(1));

    public void PreviousCar() => Browse(Neighbour(-1));

    public override void OnBackPressed() => (_activeFilter, _isLeftBackwards) = (CarFilterType.All, true);

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.UI.CAROUSEL_CAR_SELECTED, OnCarouselCarSelected);
        Listen(Topics.CloudSave.CLOUD_DATA_LOADED, OnCloudDataLoaded);
        Listen(Topics.Performance.CAR_SPAWNED_PERFORMANCE_MANGER, RefreshStats);
        Listen(Topics.Performance.ENGINE_FOOTER_REFRESH, RefreshStats);
        Listen(Topics.Performance.TUNING_PART_INCREASE, _ => RefreshStats());
    }

    // A person spends seconds in the main menu first. Scripts would only wait for the pictures.
    protected override void OnStarted()
    {
        if (_display.Kind == DisplayKind.Window)
            _icons.Prepare(Catalogue.GetGarageCars());
    }

    protected override void OnFrame()
    {
        if (IsOpen)
            _browseHint.Opacity = _content.Browses ? 1 : 0.3f;
        // What the main button offers takes a while to work out, so only when a check has begun or ended.
        if (IsOpen && ChecksInFlight != _shownChecks)
            SyncModerationButtonStates();
    }

    protected override void OnOpen()
    {
        // On each new visit Enter must mean "drive". Who only went on to another screen comes back to the button that led there.
        if (_isLeftBackwards)
            ForgetFocus();
        _isLeftBackwards = false;
        GiveStartingMoney();
        StartFromSavedCar();
    }

    // A car that is only looked at must not stay behind the other menus.
    protected override void OnClose()
    {
        if (IsDestroyed || GarageCarSpawner.InstanceOrNull is not { } spawner)
            return;
        KeepLook();
        var saved = LoadGarageCarStep.ResolveSelection(restrictToCars: false);
        spawner.SpawnCar(saved.VariationId, raiseEvent: true, saved.SelectionKey);
        spawner.Prepare();
    }

    private void StartFromSavedCar()
    {
        string savedId = LoadGarageCarStep.ResolveSelection(restrictToCars: false).SelectionKey;
        ApplyFilter(_activeFilter, savedId);
        if (_currentGarageEntry.entryId != savedId && _activeFilter != CarFilterType.All)
            ApplyFilter(CarFilterType.All, savedId);
        UpdateActiveCar();
    }

    private void OnCloudDataLoaded() =>
        Invoke(
            () =>
            {
                if (!IsOpen)
                    return;
                StartFromSavedCar();
                Rebuild();
            },
            0,
            realTime: true
        );

    /// <param name="id">The id of an entry of the list, or of a body kit: then its car comes wearing it.</param>
    private void OnCarouselCarSelected(string id)
    {
        if (!IsOpen)
            return;
        string entryId = CarsManager.IsBodyKit(id) ? CarsManager.GetCarIdFromBodyKit(id) : id;
        if (_filteredEntries.Find(entry => entry.entryId == entryId) is { } listed)
            Browse(listed);
        else if (EntriesOf(CarFilterType.All).Exists(entry => entry.entryId == entryId))
            OnFilterApplied(CarFilterType.All, entryId);
        else if (AskedCategory is { } asked)
            Publish(Topics.UI.SHOW_MINIMUM_TIER_POPUP, asked);
        if (entryId != id && _currentGarageEntry.entryId == entryId)
            SwitchToBodyKit(id);
    }

    private GarageCarEntry Neighbour(int by) => _filteredEntries[(CurrentIndex + by + 2 * _filteredEntries.Count) % _filteredEntries.Count];

    private void Browse(GarageCarEntry entry)
    {
        if (entry == _currentGarageEntry)
            return;
        _currentGarageEntry = entry;
        // "It's yours!" was for the car before.
        _page.Find<Celebration>(nameof(Celebration))?.RemoveFromParent();
        UpdateActiveCar();
        ShowSelection();
    }

    private void UpdateActiveCar()
    {
        PersistCurrentGarageEntrySelection();
        _newItems.SetCarSeen(_currentGarageEntry.entryId);
        Show(ResolveSpawnVariation(_currentGarageEntry));
    }

    private void Show(string vehicleId)
    {
        CurrentVehicleId = vehicleId;
        Spawner.SpawnCar(vehicleId, raiseEvent: true, _currentGarageEntry.entryId);
        Spawner.Prepare(((int[])[1, -1, 2, -2]).Select(by => ResolveSpawnVariation(Neighbour(by))).Where(id => id != vehicleId));
    }

    /// <summary>Only a car that the player owns becomes the selected one.</summary>
    private void PersistCurrentGarageEntrySelection()
    {
        var progress = _saves.GetDataHandler<ProgressDataHandler>();
        if (!OwnsCurrentEntry || (progress.GetSelectedCarName(), progress.GetSelectedCarInstanceId()) == (CurrentCar, _currentGarageEntry.instanceId))
            return;
        progress.SelectCar(CurrentCar, _currentGarageEntry.instanceId);
    }

    private async Task OnCustomizePressed()
    {
        // The next screen works on the car that stands there.
        var entry = _currentGarageEntry;
        if (!await Wait.Until(() => !Spawner.IsBusy, atMost: 5, UntilClosed) || entry != _currentGarageEntry || !CanCustomizeCurrentGarageEntry)
            return;
        Spawner.RefreshActiveCarSelectionContext();
        UIManager.ExecuteTransition(CustomizeScreen.Action.Customize);
    }
}
