using Movaria.Game.Cars;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Career;

/// <summary>Stars open the lessons for van, truck and bus.</summary>
public static class VehicleUnlocks
{
    private static IUnlocksService Unlocks => GameHost.Current.Get<IUnlocksService>();

    public static string NameKeyOf(VehicleType vehicleType) => vehicleType.ToCategory().TextKey();

    /// <summary>The kind that more stars open next, and how many it takes in all.</summary>
    public static (VehicleType Type, int Stars)? NextToOpen(int stars)
    {
        for (int reached = stars; Unlocks.GetNextUnlockAfter(reached) is var (goal, ids); reached = goal)
            foreach (var type in Enum.GetValues<VehicleType>())
                if (UnlockIdOf(type) is { } id && ids.Contains(id) && !Unlocks.IsUnlocked(id, stars))
                    return (type, goal);
        return null;
    }

    public static bool IsOpen(VehicleType vehicleType) =>
        UnlockIdOf(vehicleType) is not { } id || Unlocks.IsUnlocked(id, ProgressionMissionManager.Instance.GetTotalStars());

    public static int StarsRequiredFor(VehicleType vehicleType) => Unlocks.GetStarsRequired(UnlockIdOf(vehicleType));

    /// <summary>None for the car, which is always open.</summary>
    private static string? UnlockIdOf(VehicleType vehicleType) =>
        vehicleType switch
        {
            VehicleType.Van => UnlockKeys.CAR_CATEGORY_VANS,
            VehicleType.Truck => UnlockKeys.CAR_CATEGORY_TRUCKS,
            VehicleType.Bus => UnlockKeys.CAR_CATEGORY_BUSES,
            _ => null,
        };
}
