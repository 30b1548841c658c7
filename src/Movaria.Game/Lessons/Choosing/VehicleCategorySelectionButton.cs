using Movaria.Game.Cars;
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
using Movaria.Game.Progress.Unlocks;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Choosing;

/// <summary>A kind of vehicle with the stars earned in it, or with those that it still takes to open it.</summary>
public sealed class VehicleCategorySelectionButton : PhotoCard
{
    public VehicleCategorySelectionButton(VehicleType vehicleType, Strings strings)
        : base($"menus/vehicles/{vehicleType}", Caption(vehicleType, strings))
    {
        Name = $"{vehicleType}Lessons";
        IsChosenByFocus = true;
        Inert = !IsOpen(vehicleType);
        if (Inert)
            Children[0].Insert(1, Plates.Ground(Palette.Ink.WithAlpha(150)));
        else if (vehicleType != VehicleType.Car && GameHost.Current.Get<NewItemsHolder>().DisplayNewVehicleType(GameStateID.Missions, vehicleType))
            Add(new Badge(strings.Get("NEW_LABEL")).Pin(Anchor.TopLeft, left: Space.M, top: Space.M));
    }

    private static IUnlocksService Unlocks => GameHost.Current.Get<IUnlocksService>();

    /// <summary>None for the car, which is always open.</summary>
    private static string? UnlockIdOf(VehicleType vehicleType) =>
        vehicleType switch
        {
            VehicleType.Van => UnlockKeys.CAR_CATEGORY_VANS,
            VehicleType.Truck => UnlockKeys.CAR_CATEGORY_TRUCKS,
            VehicleType.Bus => UnlockKeys.CAR_CATEGORY_BUSES,
            _ => null,
        };

    public static string NameKeyOf(VehicleType vehicleType) => vehicleType.ToCategory().TextKey();

    /// <summary>The kind that more stars open next, and how many it takes in all.</summary>
    public static (VehicleType Type, int Stars)? NextToOpen(int stars)
    {
        if (Unlocks.GetNextUnlockAfter(stars) is not var (goal, ids))
            return null;
        var type = Enum.GetValues<VehicleType>().FirstOrDefault(type => ids.Contains(UnlockIdOf(type)));
        return type == VehicleType.Car ? null : (type, goal);
    }

    public static bool IsOpen(VehicleType vehicleType) =>
        UnlockIdOf(vehicleType) is not { } id || Unlocks.IsUnlocked(id, ProgressionMissionManager.Instance.GetTotalStars());

    private static Column Caption(VehicleType vehicleType, Strings strings)
    {
        var progress = ProgressionMissionManager.Instance;
        bool isOpen = IsOpen(vehicleType);
        var (stars, goal) = isOpen
            ? progress.GetStarsOfMap(vehicleType, LevelManager.DEFAULT_MAP_NAME)
            : (progress.GetTotalStars(), Unlocks.GetStarsRequired(UnlockIdOf(vehicleType)));
        return new Column(10)
        {
            isOpen ? null : Symbol.Lock.Icon(36, Palette.Mist).Aligned(Align.Start),
            new Label(strings.Get(NameKeyOf(vehicleType)), TypeScale.Title, isOpen ? Palette.Paper : Palette.Mist).Shrinking(),
            new Row(6)
            {
                new Label(strings.Get(isOpen ? "STARS_EARNED" : "STARS_TO_UNLOCK"), TypeScale.Small, Palette.Mist).Wraps().Grows(),
                CurrencyLook.Stars.Icon(22),
                new Label(isOpen ? $"{stars}/{goal}" : $"{goal}", TypeScale.Figure),
            }.Packs(Align.Center),
            new ProgressBar(stars / (float)Math.Max(1, goal), isOpen ? Palette.Amber : Palette.Fog),
        }.Pad(Space.L);
    }
}
