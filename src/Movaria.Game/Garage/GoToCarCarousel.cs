using Movaria.Game.Cars.Ownership;
using Movaria.Game.Core;
using Movaria.Game.Menus;
using Movaria.Game.Menus.Screens;

namespace Movaria.Game.Garage;

/// <summary>Leads from an offer to the car in the garage.</summary>
public static class GoToCarCarousel
{
    public static bool IsAvailable(string carId) => !InventoryManager.Instance.HasCar(carId);

    public static void GoToCar(string carId)
    {
        // The garage hears of the car only when it is open.
        if (UIManager.Instance.CurrentScreen is not UIGarage)
            UIManager.ExecuteTransition(MainMenuScreen.Action.Garage);
        GameHost.Current.Get<Messenger>().Publish(Topics.UI.CAROUSEL_CAR_SELECTED, carId);
    }
}
