/*
 * Shows a vehicle type as a photo card whose caption and look depend on whether VehicleUnlocks has
 * it open. Caption is static because its result goes to the base constructor, before the instance
 * can be used. The constructor's body then darkens a locked card, or puts a badge on an open one
 * that counts as new.
 */
using Movaria.Game.Lessons.Career;
using Movaria.Game.Menus.Maps;
using Movaria.Game.Menus.Parts;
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
        Enabled = VehicleUnlocks.IsOpen(vehicleType);
        // The dark layer goes in at index 1 of the first child, so this relies on the order in
        // which PhotoCard builds its layers.
        if (!Enabled)
            Children[0].Insert(1, Plates.Ground(Palette.Ink.WithAlpha(150)));
        else if (vehicleType != VehicleType.Car && GameHost.Current.Get<NewItemsHolder>().DisplayNewVehicleType(GameStateID.Missions, vehicleType))
            Add(new Badge(strings.Get("NEW_LABEL")).Pin(Anchor.TopLeft, left: Space.M, top: Space.M));
    }

    /// <summary>It is dark and has a lock, and what opens it must be readable.</summary>
    protected override float DisabledOpacity => 1;

    private static Column Caption(VehicleType vehicleType, Strings strings)
    {
        var progress = ProgressionMissionManager.Instance;
        bool isOpen = VehicleUnlocks.IsOpen(vehicleType);
        // An open type counts the stars of its own maps; a locked one sets the player's total
        // against what opens it. With 12 stars of 48 needed, the label reads 48 and the bar stands
        // at 12 / 48 = 0.25. The Max below keeps a goal of 0 from dividing by zero.
        var (stars, goal) = isOpen
            ? progress.GetStarsOfAllMaps(vehicleType)
            : (progress.GetTotalStars(), VehicleUnlocks.StarsRequiredFor(vehicleType));
        return new Column(10)
        {
            isOpen ? null : Symbol.Lock.Icon(36, Palette.Mist).Aligned(Align.Start),
            new Label(strings.Get(VehicleUnlocks.NameKeyOf(vehicleType)), TypeScale.Title, isOpen ? Palette.Paper : Palette.Mist).Shrinking(),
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
