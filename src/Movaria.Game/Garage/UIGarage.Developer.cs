using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Developer;
using Movaria.Game.Garage.Resale;
using Movaria.Game.Livery;
using Movaria.Game.Looks;
using Movaria.Game.Texts;

namespace Movaria.Game.Garage;

// For developers: what the car on the stand would bring in a sale, and a copy of it such as its buyer gets.
public sealed partial class UIGarage
{
    [Inject]
    private DeveloperMode _developerMode;

    [Inject]
    private MultiplayerCarSaleCustomizationPriceCollector _priceCollector;

    [Inject]
    private LiveryPersistence _liveries;

    private Button _minimumPriceButton = null!,
        _duplicateButton = null!;

    private Row? DeveloperButtons()
    {
        _minimumPriceButton = new Button("", icon: Symbol.Cash).Named("MinimumPrice").OnClick(OnMinimumPricePressed);
        _duplicateButton = new Button("", icon: Symbol.ContentCopy).Named("DuplicateCar").OnClick(OnDuplicatePressed);
        return _developerMode.IsEnabled ? new Row(12) { _minimumPriceButton.Grows(), _duplicateButton } : null;
    }

    private void RefreshEditorDuplicateButtonState()
    {
        if (!_developerMode.IsEnabled)
            return;
        _minimumPriceButton.Visible = TryEstimateCurrentGarageMinimumPrice(logBreakdown: false, out var estimate);
        _minimumPriceButton.Text = NumberFormatter.Format(estimate.MinimumPrice);
        _duplicateButton.Enabled = GarageDuplicate.CanEditorDuplicateGarageEntry(_currentGarageEntry);
    }

    private void OnMinimumPricePressed()
    {
        if (!TryEstimateCurrentGarageMinimumPrice(logBreakdown: true, out var estimate))
            Log.Warning($"Garage minimum price estimate skipped: {estimate.Reason}");
        RefreshEditorDuplicateButtonState();
    }

    private bool TryEstimateCurrentGarageMinimumPrice(bool logBreakdown, out MultiplayerCarSaleMinimumPriceEstimate estimate)
    {
        var price = Economy.GetPriceData(CurrentCar);
        var candidates = _priceCollector.CollectPriceCandidates(CurrentCar, Spawner.ActiveCar.Alive?.Get<OwnedVehicleInstanceContext>(), Economy);
        bool isKnown = MultiplayerCarSaleMinimumPriceEstimator.TryEstimateMinimumPrice(
            CurrentCar,
            price.CurrencyType,
            price.Price,
            candidates,
            _configuration.MultiplayerSaleMinPriceMultiplier,
            out estimate
        );
        if (logBreakdown)
            MultiplayerCarSaleMinimumPriceEstimator.LogEstimate(estimate, Log);
        return isKnown;
    }

    private void OnDuplicatePressed()
    {
        var car = Spawner.ActiveCar.Alive;
        var copy = GarageDuplicate.ImportDuplicateOwnedCarInstance(
            _currentGarageEntry,
            CurrentVehicleId,
            car?.Get<BaseCustomizableVehicle>()?.GetTuningPresetId(),
            car?.Get<LiveryTarget>()?.GetResolvedPersistentProjectId(),
            _saves.GetData<OwnedCarInstancesData>(),
            _saves.GetData<CarsTuningData>(),
            _saves.GetData<CarsPerformanceData>(),
            DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
            _liveries.Copy
        );
        if (copy.instanceData is not { } made)
        {
            Log.Warning(copy.error!);
            return;
        }

        GameHost.Current.Get<VehicleTuningController>().KeepPartsOf(made);
        _saves.SaveData<OwnedCarInstancesData>();
        _saves.SaveData<CarsTuningData>();
        _saves.SaveData<CarsPerformanceData>();
        _saves.SaveData();
        ApplyFilter(CarFilterType.Custom, made.instanceId);
        UpdateActiveCar();
        Rebuild();
    }
}
