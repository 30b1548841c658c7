using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Cars.Performance;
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

    private static GameStateManager States => GameStateManager.Instance;

    private static Strings Strings => GameHost.Current.Get<Strings>();

    /// <summary>What the player would need for a drive and doesn't have in the selected car, in words; null if it will do.</summary>
    /// <param name="map">Empty if it isn't known yet.</param>
    /// <param name="asked">Null where any vehicle may come.</param>
    public static string? SelectedCarLacks(string map, CarCategory? asked = null)
    {
        var (cars, inventory, car) = (CarsManager.Instance, InventoryManager.Instance, OwnedCarInstanceResolver.Instance.ResolveSelectedCar());
        string id = car.baseCarId ?? "";
        bool isOwned = car.isCustomInstance || (inventory.HasCar(id) && inventory.HasCar(car.GetFactoryVariationKey() ?? id));
        if (cars.GetCarRepo(id) is null || !isOwned)
            return Strings.Get("NEED_OWN_CAR");
        if (asked is { } category && !cars.GetCarCategory(id).Meets(category))
            return Strings.Get("NEED_A_CAR_CATEGORY", Strings.Get(category.TextKey()));
        return PowerOf(id, car.instanceId) < PowerFor(map) ? PowerText(map) : null;
    }

    /// <summary>Whether a car has the power that the planned map asks for. The player needn't own it.</summary>
    /// <param name="instanceId">The id of a copy; null for the catalogue's car.</param>
    public static bool IsStrongEnough(string carId, string? instanceId = null) => PowerOf(carId, instanceId) >= PowerFor(States.Plan.MapName);

    /// <summary>Enters the mode that was chosen, in the selected car.</summary>
    /// <param name="onRefused">The mode doesn't let him in.</param>
    public static void DriveOff(System.Action? onRefused = null) => States.SetOff(States.NextState, InOwnCar(States.Plan), onRefused);

    /// <summary>The car has been chosen: it is the selected one.</summary>
    public static Journey InOwnCar(Journey journey) => journey with { IsInModeSelection = false, ForceCarCategory = null, GivenCar = "" };

    /// <summary>Says how much power a map asks for.</summary>
    public static string PowerText(string map) => Strings.Get("NOT_ENOUGH_HP_FOR_MAP", PowerFor(map));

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
