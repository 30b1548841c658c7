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

    /// <summary>The horsepower that the chosen map asks for.</summary>
    public static int PowerNeeded => GameHost.Find<IMapRestrictions>()?.GetMapRestriction(States.Plan.MapName)?.MinimumCarHorsePower ?? 0;

    public static string SelectedCar =>
        VehicleRequirementService.ResolveSelectedBaseCarId(OwnedCarInstanceResolver.Instance.ResolveSelectedCar()) ?? "";

    private static GameStateManager States => GameStateManager.Instance;

    /// <summary>With all that has been bought for it.</summary>
    /// <param name="instanceId">Of a custom copy.</param>
    public static bool IsStrongEnough(string carId, string? instanceId = null) =>
        CarsManager.Instance.GetCarRepo(carId) is { } car
        && GameHost
            .Current.Get<CarRigs>()
            .BuildSaved(car.Design, OwnedCarInstanceResolver.Instance.Resolve(carId, instanceId).GetPerformanceKey())
            .ShownHorsePower >= PowerNeeded;

    /// <param name="type">Null where any vehicle may come.</param>
    public static bool SelectedCarWillDo(VehicleType? type = null, CarCategory category = CarCategory.Default)
    {
        var (cars, car) = (CarsManager.Instance, SelectedCar);
        return IsStrongEnough(car, OwnedCarInstanceResolver.Instance.ResolveSelectedCar().instanceId)
            && VehicleRequirementService.CreateDefault()?.HasPlayableVehicleForRequirement(car) == true
            && (type is null || cars.GetVehicleType(car) == type)
            && (category == CarCategory.Default || cars.GetCarCategory(car) == category);
    }

    /// <summary>Enters the mode that was chosen, in the selected car.</summary>
    /// <param name="onRefused">The mode doesn't let him in.</param>
    public static void DriveOff(System.Action? onRefused = null) => States.SetOff(States.NextState, InOwnCar(States.Plan), onRefused);

    /// <summary>The car has been chosen: it is the selected one.</summary>
    public static Journey InOwnCar(Journey journey) => journey with { IsInModeSelection = false, ForceCarCategory = null, GivenCar = "" };
}
