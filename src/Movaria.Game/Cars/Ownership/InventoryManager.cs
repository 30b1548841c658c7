using Movaria.Game.Saving;

namespace Movaria.Game.Cars.Ownership;

/// <summary>
/// What the player owns: cars, their parts, outfits and emotes. Every change marks the record, also when it is not
/// to be flushed at once, so goods always reach the disk with the money that paid for them.
/// </summary>
public sealed class InventoryManager : Manager<InventoryManager>
{
    [Inject]
    private PersistentDataManager _saves;

    [Inject]
    private CarsDatabase _catalogue;

    [Inject]
    private InternetTime _time;

    [Inject]
    private Assets _assets;

    private InventoryData _inventory = new();
    private bool _selectStartingCar;

    public bool DataLoaded { get; private set; }

    /// <param name="selectStartingCar">Whether a new player buys a first car instead of being given the starter car.</param>
    public static InventoryManager InitGO(bool selectStartingCar) => InitGO(new InventoryManager { _selectStartingCar = selectStartingCar });

    public static bool ShouldGrantStarterCarOwnership(InventoryData inventory, string starterCarId, bool selectStartingCar) =>
        !selectStartingCar && starterCarId.Length > 0 && !inventory.CarParts.ContainsKey(starterCarId) && !inventory.SoldCars.Contains(starterCarId);

    /// <summary>Adopts a record and brings it up to date.</summary>
    public void SetData(InventoryData inventory)
    {
        _inventory = inventory;
        bool isChanged = false;
        if (ShouldGrantStarterCarOwnership(inventory, _catalogue.StarterCar, _selectStartingCar))
        {
            isChanged = TryAddEntry(_catalogue.StarterCar);
            inventory.ExplicitlyOwnedCars.Add(_catalogue.StarterCar);
        }

        if (!inventory.ExplicitOwnershipMigrated)
        {
            inventory.ExplicitlyOwnedCars = [.. inventory.CarParts.Keys];
            isChanged = inventory.ExplicitOwnershipMigrated = true;
        }

        isChanged |= inventory.CarParts.Keys.Any(TryMarkOwnsHatchbackForCar) | GiveCopiesPartsOfTheirOwn();
        foreach (var emote in _assets.Get<AnimationList>(AnimationList.Address).Animations.Where(emote => emote.IsFree))
            isChanged |= inventory.CharacterAnimations.Add(emote.TriggerName);
        if (isChanged)
            SaveData();
        DataLoaded = true;
    }

    public InventoryData GetCurrentInventory() => _inventory;

    public void SaveData() => Changed(flush: true);

    /// <param name="carId">A car or a body kit.</param>
    public void AddCarToInventory(string carId, bool saveData = true, bool markAsExplicitlyOwned = true)
    {
        if (_catalogue.FindVariation(carId) is null)
        {
            Log.Error($"There is no car \"{carId}\" to add to the inventory.");
            return;
        }

        bool isNew = TryAddEntry(carId);
        bool isChanged = isNew | (markAsExplicitlyOwned && _inventory.ExplicitlyOwnedCars.Add(carId)) | TryMarkOwnsHatchbackForCar(carId);
        if (isChanged)
            Changed(saveData);
        if (isNew)
            Publish(Topics.Garage.CAR_BOUGHT, carId);
    }

    public void AddCarsToInventory(IEnumerable<string> carsIds, bool markAsExplicitlyOwned = true)
    {
        foreach (string id in carsIds)
            AddCarToInventory(id, saveData: false, markAsExplicitlyOwned);
        SaveData();
    }

    public bool HasCar(string? carId) => _inventory.CarParts.ContainsKey(carId ?? "");

    /// <summary>Bought body kits are among them.</summary>
    public List<string> GetOwnedCars() => [.. _inventory.CarParts.Keys];

    /// <summary>Also true if the player has only cars that others have sold him, but not for a body kit without its car.</summary>
    public bool OwnsAnyCar() => _inventory.CarParts.Keys.Any(id => !CarsManager.IsBodyKit(id)) || GetOwnedCarInstances().Count > 0;

    public bool HasExplicitCarOwnership(string carId) => _inventory.ExplicitlyOwnedCars.Contains(CarsManager.GetCarIdFromBodyKit(carId));

    public bool OwnsHatchback() => _inventory.OwnsHatchback;

    public void MarkOwnsHatchback(bool saveData)
    {
        if (_inventory.OwnsHatchback)
            return;

        _inventory.OwnsHatchback = true;
        Changed(saveData);
    }

    public bool HasCarInstance(string? instanceId) => _saves.GetDataHandler<OwnedCarInstancesDataHandler>().HasInstance(instanceId);

    public IReadOnlyCollection<OwnedCarInstanceData> GetOwnedCarInstances() => _saves.GetDataHandler<OwnedCarInstancesDataHandler>().GetAll();

    /// <summary>Until when he has a borrowed car. Saves may hold some; the garage only sells, see <see cref="CarUnlockRepo"/>.</summary>
    public (bool Found, DateTime Time) GetUnlockTime(string carId) =>
        _inventory.CarUnlockTimes.TryGetValue(carId, out var time) ? (true, time) : (false, _time.LocalNow);

    public void RemoveUnlockTime(string carId)
    {
        _inventory.CarUnlockTimes.Remove(carId);
        SaveData();
    }

    /// <param name="carKey">That of <see cref="ICarSaveKeys.GetPartsKey"/>: each car has parts of its own, also beside others of its model.</param>
    public void AddCarPartToInventory(string carKey, string componentId, bool save = true)
    {
        var parts = PartsOf(carKey) ?? (_inventory.PartsOfUnownedCars[carKey] = []);
        if (!parts.Add(componentId))
            return;

        Changed(save);
        Publish(Topics.Garage.CAR_PART_ADDED, componentId);
    }

    /// <summary>For a new copy. What is on it is the player's as well: else the garage would sell it to him again.</summary>
    public void AddPartsOfCopy(SelectedCarContext copy, IEnumerable<string> componentIds)
    {
        string key = copy.GetPartsKey()!;
        _inventory.PartsOfUnownedCars[key] = [];
        Changed(flush: false);
        foreach (string id in componentIds)
            AddCarPartToInventory(key, id, save: false);
    }

    /// <inheritdoc cref="AddCarPartToInventory"/>
    public bool HasCarPart(string carKey, string componentId) => PartsOf(carKey)?.Contains(componentId) ?? false;

    public void AddCharacterPartToInventory(string partId, bool save = true)
    {
        if (_inventory.CharacterParts.Add(partId))
            Changed(save);
    }

    public bool HasCharacterPart(string partId) => _inventory.CharacterParts.Contains(partId);

    public void AddAnimationToInventory(string animationId)
    {
        bool isNew = _inventory.CharacterAnimations.Add(animationId);
        SaveData();
        if (isNew)
            Publish(Topics.Garage.EMOTE_BOUGHT, animationId);
    }

    public bool HasAnimation(string animationId) => _inventory.CharacterAnimations.Contains(animationId);

    public IReadOnlySet<string> GetAnimations() => _inventory.CharacterAnimations;

    /// <summary>A part that two cars have counts once.</summary>
    public int GetTotalCarItems() =>
        _inventory.CarParts.Values.Concat(_inventory.PartsOfUnownedCars.Values).SelectMany(parts => parts).Distinct().Count();

    public int GetTotalCharacterItems() => _inventory.CharacterParts.Count;

    protected override void OnCreated() => _saves.GetDataHandler<InventoryDataHandler>().HandTo(SetData, UntilDestroyed);

    private HashSet<string>? PartsOf(string carKey) =>
        _inventory.CarParts.GetValueOrDefault(carKey) ?? _inventory.PartsOfUnownedCars.GetValueOrDefault(carKey);

    /// <summary>
    /// In earlier saves all cars of a model share its parts, and a sale of one has taken them from the others: what a copy wears is
    /// its own in any case. Body kits belong to the car from the garage alone.
    /// </summary>
    private bool GiveCopiesPartsOfTheirOwn()
    {
        OwnedCarInstanceData[] copies = [.. GetOwnedCarInstances().Where(copy => !_inventory.PartsOfUnownedCars.ContainsKey(copy.instanceId))];
        var looks = _saves.GetData<CarsTuningData>().Data;
        foreach (var copy in copies)
        {
            var shared = PartsOf(copy.baseCarId)?.Where(part => !CarsManager.IsBodyKit(part)) ?? [];
            var worn = looks.GetValueOrDefault(copy.instanceId)?.CarPartCollection.GetCarParts().Select(part => part.Id) ?? [];
            _inventory.PartsOfUnownedCars[copy.instanceId] = [.. shared, .. worn];
        }

        foreach (var copy in copies)
            _inventory.PartsOfUnownedCars.Remove(copy.baseCarId);
        return copies.Length > 0;
    }

    private bool TryAddEntry(string carId) =>
        !HasCar(carId) && _inventory.CarParts.TryAdd(carId, _inventory.PartsOfUnownedCars.Remove(carId, out var boughtBefore) ? boughtBefore : []);

    private bool TryMarkOwnsHatchbackForCar(string carId)
    {
        if (_inventory.OwnsHatchback || _catalogue.FindEntry(carId)?.CarRepo.GetCarCategory() != CarCategory.Hatchback)
            return false;

        _inventory.OwnsHatchback = true;
        return true;
    }

    private void Changed(bool flush)
    {
        _saves.SaveData<InventoryData>();
        if (flush)
            _saves.SaveData();
    }
}
