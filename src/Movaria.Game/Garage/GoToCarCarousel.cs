using Movaria.Game.Cars.Ownership;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;
using Movaria.Game.States;

namespace Movaria.Game.Garage;

/// <summary>Leads from an offer to the car in the garage.</summary>
public static class GoToCarCarousel
{
    public static bool IsAvailable(string carId) => !InventoryManager.Instance.HasCar(carId);

    public static void GoToCar(string carId)
    {
        var flow = UIMainFlow.Instance;
        // The player may have chosen a mode but no lesson or map yet: then there is nowhere to drive from the garage.
        if (flow.DestinationOf(MainMenuScreen.Action.Garage) is { } garage && !flow.IsInHistory(garage))
            GameStateManager.Instance.Plan = GameStateManager.Instance.Plan with { IsInModeSelection = false };
        // The garage hears of the car only when it is open.
        if (flow.CurrentScreen is not UIGarage)
            UIManager.ExecuteTransition(MainMenuScreen.Action.Garage);
        GameHost.Current.Get<Messenger>().Publish(Topics.UI.CAROUSEL_CAR_SELECTED, carId);
    }
}
