using Movaria.Game.Ads;
using Movaria.Game.Cars;
using Movaria.Game.Economy;
using Movaria.Game.Looks.Customize;
using Movaria.Game.Menus;
using Movaria.Game.Online;

namespace Movaria.Game.Garage;

/// <summary>Who has a hatchback may have the others for a commercial each, but not one that he has sold.</summary>
public static class HatchbackRewardAdUnlockPolicy
{
    public static bool ShouldUseRewardedUnlock(
        bool isHatchbackCar,
        bool isFeatureEnabled,
        bool ownsHatchback,
        bool isAlreadyOwned,
        bool isPreviouslySold
    ) => isHatchbackCar && isFeatureEnabled && ownsHatchback && !isAlreadyOwned && !isPreviouslySold;
}

// The button for it.
public sealed partial class UIGarage
{
    [Inject]
    private InitializationHandler _configuration;

    private Button _watchAdButton = null!;

    /// <summary>Only for the car as it comes from the factory, and only if it costs money.</summary>
    private bool ShouldUseHatchbackRewardAdUnlock(string carId) =>
        !CarsManager.IsBodyKit(carId)
        && CarPurchase.PriceOf(carId) is { CurrencyType: CurrencyType.Soft }
        && HatchbackRewardAdUnlockPolicy.ShouldUseRewardedUnlock(
            Catalogue.GetCarCategory(carId) == CarCategory.Hatchback,
            _configuration.HatchbackRewardAdUnlockAB,
            Inventory.OwnsHatchback(),
            Inventory.HasCar(carId),
            Inventory.GetCurrentInventory().SoldCars.Contains(carId)
        );

    /// <summary>It takes the place of customizing, which is for cars that the player has.</summary>
    private void ShowWatchAdButton()
    {
        _watchAdButton.Visible = World.Find<AdsManager>() is { } ads && ads.CanWatchAd && ShouldUseHatchbackRewardAdUnlock(CurrentVehicleId);
        _customizeButton.Visible = !_watchAdButton.Visible && UIManager.CanExecute(CustomizeScreen.Action.Customize);
    }

    private void OnHatchbackRewardedCar()
    {
        string carId = CurrentVehicleId;
        if (!ShouldUseHatchbackRewardAdUnlock(carId))
            return;
        World
            .Find<AdsManager>()
            ?.ShowRewardedVideo(() =>
            {
                // It may have been bought or sold meanwhile.
                if (!ShouldUseHatchbackRewardAdUnlock(carId))
                    return;
                CarPurchase.HandOver(carId, carId);
                World.Find<AdsManager>()!.SaveGarageRewardWatchTime();
                _saves.SaveData();
                AnalyticsEvents.LogHatchbackRewardAdUnlock(carId, $"{Catalogue.GetCarCategory(carId)}");
                if (IsOpen)
                    Celebrate();
            });
    }
}
