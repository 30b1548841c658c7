/*
 * Gives the garage plays short ways to read the garage screen and to wait for it. The two Until
 * methods test a condition on the running game, and BrowseTo combines key presses with the wait
 * for the stand.
 */
using Movaria.Game.Garage;
using Movaria.Game.Garage.Elements;
using Movaria.Game.Menus;

namespace Movaria.Plays.Garage;

internal static class GarageWords
{
    public static UIGarage Garage(this Player player) => player.Game.World.Find<UIGarage>()!;

    /// <summary>
    /// Null when there is no such element or it is of another type, so a comparison with a state is
    /// then simply false.
    /// </summary>
    public static GarageButtonStates? MainButton(this Player player) => (player.Find("GarageMain") as GarageCarMultiStateButton)?.State;

    public static Task UntilInGarageScreen(this Player player) =>
        player.Until("the garage takes input", () => UIManager.Instance.CurrentScreen is UIGarage { TakesInput: true });

    /// <summary>
    /// With no living car on the stand the comparison is false, and the wait goes on.
    /// </summary>
    public static Task UntilOnStand(this Player player, string vehicleId) =>
        player.Until($"{vehicleId} stands there", () => GarageCarSpawner.Instance.ActiveCar.Alive?.VariationId == vehicleId);

    /// <summary>By the right arrow key, through the cars that are listed.</summary>
    public static async Task BrowseTo(this Player player, string carId)
    {
        // At most one press for each listed car: with five cars it gives up after five presses
        // instead of circling forever after an id that is not listed.
        for (int presses = player.Garage().FilteredEntries.Count; presses > 0 && player.Garage().CurrentCar != carId; presses--)
            await player.Press(Key.Right);
        await player.UntilOnStand(player.Garage().CurrentVehicleId);
    }
}
