using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
using Movaria.Game.Economy;
using Movaria.Game.Menus.Maps;
using Movaria.Game.States;

namespace Movaria.Game.Menus;

/// <summary>
/// The last step from the menus onto the road. The player has a car already, the one in the hall: the garage asks for
/// another only where that one won't do.
/// </summary>
public static class Departure
{
    /// <summary>Leads to the garage, before a mode that has been chosen.</summary>
    public enum Action
    {
        ChooseCar,
    }

    /// <summary>What a car lacks for a drive.</summary>
    public enum Lack
    {
        Nothing,

        /// <summary>The player doesn't own it, or not the body kit that it wears.</summary>
        Owner,

        /// <summary>It is of another class or type than the drive is made for.</summary>
        Class,

        /// <summary>The map asks for more.</summary>
        Power,
    }

    public static string SelectedCar =>
        VehicleRequirementService.ResolveSelectedBaseCarId(OwnedCarInstanceResolver.Instance.ResolveSelectedCar()) ?? "";

    private static GameStateManager States => GameStateManager.Instance;

    /// <summary>Whether the selected car may do this, and if not, why.</summary>
    /// <param name="type">Null where any vehicle may come.</param>
    public static Lack SelectedCarLacks(string map, VehicleType? type = null, CarCategory category = CarCategory.Default)
    {
        var (cars, inventory, car) = (CarsManager.Instance, InventoryManager.Instance, OwnedCarInstanceResolver.Instance.ResolveSelectedCar());
        string id = SelectedCar;
        return cars.GetCarRepo(id) is null
            || !(car.isCustomInstance || (inventory.HasCar(id) && inventory.HasCar(car.GetFactoryVariationKey() ?? id)))
                ? Lack.Owner
            : (type is { } needed && cars.GetVehicleType(id) != needed) || (category != CarCategory.Default && cars.GetCarCategory(id) != category)
                ? Lack.Class
            : PowerOf(id, car.instanceId) < PowerFor(map) ? Lack.Power
            : Lack.Nothing;
    }

    /// <summary>Also for a car that is only looked at.</summary>
    /// <param name="instanceId">Of a custom copy.</param>
    public static bool IsStrongEnough(string carId, string? instanceId = null) => PowerOf(carId, instanceId) >= PowerFor(States.Plan.MapName);

    /// <summary>Enters the mode that was chosen, in the selected car.</summary>
    /// <param name="onRefused">The mode doesn't let him in.</param>
    public static void DriveOff(System.Action? onRefused = null) => States.SetOff(States.NextState, InOwnCar(States.Plan), onRefused);

    /// <summary>The car has been chosen: it is the selected one.</summary>
    public static Journey InOwnCar(Journey journey) => journey with { IsInModeSelection = false, ForceCarCategory = null, GivenCar = "" };

    /// <summary>Says how much power a map asks for.</summary>
    public static string PowerText(string map) => GameHost.Current.Get<Strings>().Get("NOT_ENOUGH_HP_FOR_MAP", PowerFor(map));

    private static int PowerFor(string map) => GameHost.Find<IMapRestrictions>()?.GetMapRestriction(map)?.MinimumCarHorsePower ?? 0;

    /// <summary>With all that has been bought for it.</summary>
    private static int PowerOf(string carId, string? instanceId) =>
        CarsManager.Instance.GetCarRepo(carId) is { } car
            ? GameHost
                .Current.Get<CarRigs>()
                .BuildSaved(car.Design, OwnedCarInstanceResolver.Instance.Resolve(carId, instanceId).GetPerformanceKey())
                .ShownHorsePower
            : -1;
}
