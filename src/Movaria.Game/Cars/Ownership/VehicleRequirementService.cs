using System.Diagnostics.CodeAnalysis;
using Movaria.Game.States;

namespace Movaria.Game.Cars.Ownership;

/// <summary>Whether the player has, or has selected, a car that a lesson asks for. A custom copy counts as its base car.</summary>
public sealed class VehicleRequirementService(
    Func<string, bool>? hasBaseCar = null,
    IEnumerable<OwnedCarInstanceData>? ownedInstances = null,
    Func<string, CarCategory>? getCategory = null,
    Func<CarCategory, int>? getTier = null,
    IEnumerable<string>? knownBaseCarIds = null
)
{
    private readonly Func<string, bool> _hasBaseCar = hasBaseCar ?? (_ => false);
    private readonly IEnumerable<OwnedCarInstanceData> _ownedInstances = ownedInstances ?? [];
    private readonly Func<string, CarCategory> _getCategory = getCategory ?? (_ => CarCategory.Default);
    private readonly Func<CarCategory, int> _getTier = getTier ?? DefaultTierForCategory;
    private readonly IEnumerable<string> _knownBaseCarIds = knownBaseCarIds ?? [];

    private IEnumerable<string> InstanceBaseIds => _ownedInstances.Select(instance => instance.baseCarId).Where(id => id.Length > 0);

    private IEnumerable<CarCategory> PlayableCategories => _knownBaseCarIds.Where(_hasBaseCar).Union(InstanceBaseIds).Select(_getCategory);

    /// <summary>For the running game; null before its inventory and catalogue exist.</summary>
    public static VehicleRequirementService? CreateDefault() =>
        InventoryManager.InstanceOrNull.Alive is { } inventory && CarsManager.InstanceOrNull.Alive is { } cars
            ? new(
                inventory.HasCar,
                inventory.GetOwnedCarInstances(),
                id => cars.GetCarCategory(CarsManager.GetCarIdFromBodyKit(id)),
                knownBaseCarIds: cars.GetAllCars()
            )
            : null;

    public static bool TryCreateDefault([NotNullWhen(true)] out VehicleRequirementService? service) => (service = CreateDefault()) is not null;

    public static int DefaultTierForCategory(CarCategory category) => category.Tier();

    public static string? ResolveSelectedBaseCarId(SelectedCarContext? selectedContext) =>
        CustomCarInstanceIdGenerator.FirstNonEmpty(selectedContext?.baseCarId, selectedContext?.variationId);

    public bool HasPlayableVehicleForRequirement(string? requiredCarId) =>
        string.IsNullOrEmpty(requiredCarId) || _hasBaseCar(requiredCarId) || InstanceBaseIds.Contains(requiredCarId);

    public bool HasPlayableVehicleForCategory(CarCategory requiredCategory) =>
        requiredCategory == CarCategory.Default || PlayableCategories.Contains(requiredCategory);

    public bool HasPlayableVehicleForTier(int requiredTier) => requiredTier < 1 || PlayableCategories.Select(_getTier).Contains(requiredTier);

    public bool SatisfiesSpecificCar(SelectedCarContext? selectedContext, string? requiredCarId) =>
        string.IsNullOrEmpty(requiredCarId) || ResolveSelectedBaseCarId(selectedContext) == requiredCarId;

    public bool SatisfiesCategory(SelectedCarContext? selectedContext, CarCategory requiredCategory) =>
        requiredCategory == CarCategory.Default || CategoryOf(selectedContext) == requiredCategory;

    public bool SatisfiesVehicleType(SelectedCarContext? selectedContext, VehicleType requiredVehicleType) =>
        CategoryOf(selectedContext) is { } category && (category.ToVehicleType() == requiredVehicleType || !Enum.IsDefined(requiredVehicleType));

    public bool SatisfiesTier(SelectedCarContext? selectedContext, int requiredTier) =>
        requiredTier < 1 || (CategoryOf(selectedContext) is { } category && _getTier(category) == requiredTier);

    private CarCategory? CategoryOf(SelectedCarContext? selectedContext) =>
        ResolveSelectedBaseCarId(selectedContext) is { } id ? _getCategory(id) : null;
}
