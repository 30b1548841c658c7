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
    public static int PowerNeeded => GameHost.Find<IMapRestrictions>()?.GetMapRestriction(Configuration.MapName)?.MinimumCarHorsePower ?? 0;

    public static string SelectedCar =>
        VehicleRequirementService.ResolveSelectedBaseCarId(OwnedCarInstanceResolver.Instance.ResolveSelectedCar()) ?? "";

    private static GameStateConfiguration Configuration => LevelManager.Instance.GameStateConfiguration;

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
    /// <param name="onRefused">The mode doesn't let him in, and the choice is as it was before.</param>
    public static void DriveOff(System.Action? onRefused = null)
    {
        var (isInModeSelection, forced) = (Configuration.IsInModeSelection, LevelManager.Instance.GetForceCarCategory());
        Configuration.IsInModeSelection = false;
        LevelManager.Instance.SetForceCarCategory(false, CarCategory.Default);
        GameStateManager.Instance.CommitNextStateChange(() =>
        {
            Configuration.IsInModeSelection = isInModeSelection;
            LevelManager.Instance.SetForceCarCategory(forced is not null, forced?.CarCategory ?? CarCategory.Default);
            onRefused?.Invoke();
        });
    }
}
