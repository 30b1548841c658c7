/*
 * Keeps lookups of the car catalogue and answers questions about category, asset, price order and
 * garage visibility from them. MapCarEntries builds the category map, the hidden set and the
 * sorted lists together, once on creation and again when SetCarsDatabase swaps the catalogue.
 * Questions about a single car or kit go to the CarsDatabase directly. The garage methods start
 * from the sorted lists and drop hidden cars by asking InventoryManager, while the chosen body kit
 * comes from the tuning save.
 */
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Progress;
using Movaria.Game.Saving;
using Movaria.Game.States;

namespace Movaria.Game.Cars;

/// <summary>Answers by id what the game wants to know about cars. An unknown id gets a neutral answer.</summary>
public sealed class CarsManager : Manager<CarsManager>
{
    /// <summary>
    /// Splits a kit id into car and kit: "sedan_Bodykit2" belongs to the car "sedan". An id that
    /// starts with this text has no car in front of it, so GetCarIdFromBodyKit returns it whole.
    /// </summary>
    public const string BODY_KIT_PREFIX = "_Bodykit";

    [Inject]
    private CarsDatabase _carsDatabase;

    [Inject]
    private ItemPriceRepo _prices;

    [Inject]
    private PersistentDataManager _saves;

    /// <summary>
    /// Holds only categories that have at least one car; each list is already in price order.
    /// </summary>
    private Dictionary<CarCategory, List<string>> _carsByCategory = [];
    private Dictionary<string, CarCategory> _carCategory = [];
    /// <summary>
    /// Ids of cars, not of kits: callers strip the kit part before they look here.
    /// </summary>
    private HashSet<string> _hiddenInGarageUnlessExplicitlyOwned = [];
    private List<string> _allCars = [];

    /// <summary>Any other id stays as it is.</summary>
    public static string GetCarIdFromBodyKit(string bodyKitName) =>
        bodyKitName.IndexOf(BODY_KIT_PREFIX, StringComparison.Ordinal) is > 0 and var end ? bodyKitName[..end] : bodyKitName;

    public static bool IsBodyKit(string name) => name.Contains(BODY_KIT_PREFIX, StringComparison.Ordinal);

    /// <summary>The price id of a kit together with its car.</summary>
    public static string GetBundleId(string bodyKitName) => bodyKitName + "_Bundle";

    public static int GetCarTierByCategory(CarCategory carCategory) => carCategory.Tier();

    public void SetCarsDatabase(CarsDatabase carsDatabase)
    {
        // The lookups are copies made from the catalogue, so they must be rebuilt right after the
        // swap or they would still describe the old one.
        _carsDatabase = carsDatabase;
        MapCarEntries();
    }

    /// <summary>Of this very id: a body kit has none.</summary>
    public CarCategory GetCarCategory(string? carName) => _carCategory.GetValueOrDefault(carName ?? "");

    /// <summary>
    /// Goes through GetCarCategory, so a body kit or unknown id yields the type of the default
    /// category. Strip the kit part first to get that of its car.
    /// </summary>
    public VehicleType GetVehicleType(string? carName) => GetCarCategory(carName).ToVehicleType();

    /// <summary>For a body kit, that of its car.</summary>
    public CarRepo? GetCarRepo(string? carId) => _carsDatabase.FindEntry(carId)?.CarRepo;

    public bool IsCarSpecial(string? carId) => GetCarRepo(carId)?.IsSpecial() ?? false;

    public string GetDefaultCarName() => _carsDatabase.GetDefaultCarName();

    public string GetStarterCar() => _carsDatabase.StarterCar;

    /// <summary>Of the strongest car, with all its parts.</summary>
    public float GetMaxHorsePowerInGame() => GameHost.Current.Get<CarRigs>().GetMaxHorsePower();

    public float GetMaxTorqueInGame() => GameHost.Current.Get<CarRigs>().GetMaxTorque();

    /// <summary>The design and kit behind the id of a car or of a kit.</summary>
    public CarVariation? GetVariation(string? name) => _carsDatabase.FindVariation(name);

    public bool GetCarAddressSinglePlayer(string carName, out string carAddress)
    {
        carAddress = GetVariation(carName)?.Asset ?? "";
        // An unknown id fails silently with an empty address. Errors are logged only when the car
        // is in the catalogue but this id leads to no asset, which points to a gap in the data.
        if (carAddress.Length == 0 && GetCarRepo(carName) is { } car)
        {
            Log.Error($"Body kit {carName} not found in car {car.GetCarId()}");
            Log.Error($"Car address for '{carName}' resolved to an empty value.");
        }

        return carAddress.Length > 0;
    }

    /// <summary>The same as for a single player: there is one catalogue.</summary>
    public bool GetCarAddressMultiplayer(string carName, out string carAddress) => GetCarAddressSinglePlayer(carName, out carAddress);

    /// <summary>Of this very id: a body kit has none.</summary>
    public CarVariations? GetCarVariations(string carName) => IsBodyKit(carName) ? null : _carsDatabase.FindEntry(carName)?.CarVariations;

    /// <summary>
    /// False for the id of a kit, since GetCarVariations answers null for it.
    /// </summary>
    public bool HasBodyKits(string carName) => GetCarVariations(carName) is { BodyKits.Count: > 0 };

    /// <summary>
    /// With no kit chosen the saved value is empty and the car's own id counts as selected: "sedan"
    /// is then true and "sedan_Bodykit2" false. Once that kit is chosen, the two answers swap.
    /// </summary>
    public bool IsVariationSelected(string variationName)
    {
        string carId = GetCarIdFromBodyKit(variationName);
        string bodyKit = _saves.GetDataHandler<TuningDataHandler>().GetSelectedBodyKit(carId);
        return variationName == (bodyKit.Length > 0 ? bodyKit : carId);
    }

    /// <summary>Whether the garage offers this kit together with its car.</summary>
    public bool HasBundleAvailable(string carName) =>
        IsBodyKit(carName) && !InventoryManager.Instance.HasCar(GetCarIdFromBodyKit(carName)) && !IsVariationSelected(carName);

    /// <summary>In the garage's order: by category, then money before coins, then the cheapest first.</summary>
    public IReadOnlyList<string> GetAllCars() => _allCars;

    /// <summary>
    /// Default stands for no filter and gives the whole list. A category without cars gives an
    /// empty list, not null.
    /// </summary>
    public IReadOnlyList<string> GetFilteredCarsByCategory(CarCategory category) =>
        category == CarCategory.Default ? _allCars : _carsByCategory.GetValueOrDefault(category) ?? [];

    /// <summary>
    /// With nothing hidden the caller gets the very list that was passed in, which may be the
    /// manager's own; otherwise a new one in the same order.
    /// </summary>
    public IReadOnlyList<string> FilterCarsForGarage(IReadOnlyList<string> cars) =>
        _hiddenInGarageUnlessExplicitlyOwned.Count == 0 ? cars : [.. cars.Where(ShouldAppearInGarage)];

    public IReadOnlyList<string> GetGarageCars() => FilterCarsForGarage(_allCars);

    public IReadOnlyList<string> GetGarageCarsByCategory(CarCategory category) => FilterCarsForGarage(GetFilteredCarsByCategory(category));

    public bool HiddenCar(string carName) => _hiddenInGarageUnlessExplicitlyOwned.Contains(carName);

    /// <summary>
    /// A kit is shown or hidden with its car. A hidden car needs an entry among the explicitly
    /// owned ones; merely having it in the inventory is not enough.
    /// </summary>
    public bool ShouldAppearInGarage(string carName) =>
        !HiddenCar(GetCarIdFromBodyKit(carName)) || InventoryManager.Instance.HasExplicitCarOwnership(carName);

    /// <summary>Always the id of a car, never of a kit.</summary>
    public string GetGarageCarOrFallback(string? preferredCarName)
    {
        string? known = GetCarRepo(preferredCarName)?.GetCarId();
        // Tries in turn the preferred car if the garage shows it, the first car the garage shows,
        // the preferred car although it is hidden, and finally the catalogue's default.
        return known is not null && ShouldAppearInGarage(known) ? known : GetGarageCars().FirstOrDefault() ?? known ?? GetDefaultCarName();
    }

    public bool HasACarEqualToTier(int tier) => VehicleRequirementService.CreateDefault()?.HasPlayableVehicleForTier(tier) ?? false;

    /// <summary>
    /// Counts custom copies by their base car, and owned kits by the car they belong to. An id that
    /// the catalogue lacks gives null, and null compared with a tier is false, so it is passed
    /// over.
    /// </summary>
    public bool HasACarEqualOrGreaterThanTier(int tier) =>
        InventoryManager
            .Instance.GetOwnedCars()
            .Concat(InventoryManager.Instance.GetOwnedCarInstances().Select(copy => copy.baseCarId))
            .Any(id => GetCarRepo(id)?.GetCarCategory().Tier() >= tier);

    protected override void OnCreated()
    {
        MapCarEntries();
        _saves
            .GetDataHandler<ProgressDataHandler>()
            .HandTo(
                progress =>
                {
                    // Only an empty choice is filled, so a car selected in an earlier session
                    // stays.
                    if (progress.selectedCarName.Length == 0)
                        progress.selectedCarName = GetStarterCar();
                },
                UntilDestroyed
            );
    }

    private void MapCarEntries()
    {
        var entries = _carsDatabase.GetCarEntriesSingleplayer();
        // Comes first because the grouping below reads it for each id. Two entries with the same
        // name would throw here.
        _carCategory = entries.ToDictionary(entry => entry.CarName, entry => entry.CarRepo.GetCarCategory());
        _hiddenInGarageUnlessExplicitlyOwned = [.. _carsDatabase.GetHiddenInGarageUnlessExplicitlyOwnedCars()];
        // Sorts before grouping: GroupBy keeps the order of its input, so each category's list
        // comes out sorted by currency and then price. Prices are read only now, and a later
        // change does not reorder the lists.
        _carsByCategory = entries
            .Select(entry => entry.CarName)
            .OrderBy(id => _prices.GetItemPrice(id).CurrencyType)
            .ThenBy(id => _prices.GetItemPrice(id).Price)
            .GroupBy(id => _carCategory[id])
            .ToDictionary(cars => cars.Key, cars => cars.ToList());
        // Must follow the assignment of _carsByCategory, which GetFilteredCarsByCategory reads. A
        // car whose category is not in InGarageOrder does not get into this list.
        _allCars = [.. CarCategories.InGarageOrder.SelectMany(GetFilteredCarsByCategory)];
    }
}
