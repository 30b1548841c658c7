namespace Movaria.Game.Hud;

/// <summary>Which parts of the HUD belong on the screen for a player in the car, or outside it.</summary>
public readonly record struct TopHudVisibilityPlan(
    bool ShouldShowCharacterTopHud,
    bool ShouldShowCharacterBottomHud,
    bool ShouldShowVehicleHud,
    bool ShouldShowEnterCarButton,
    bool ShouldShowExitCarButton,
    bool ShouldKeepSharedHudRootActive,
    bool InsideCarState
)
{
    public static TopHudVisibilityPlan Of(bool isInCar) =>
        new(
            ShouldShowCharacterTopHud: !isInCar,
            ShouldShowCharacterBottomHud: !isInCar,
            ShouldShowVehicleHud: isInCar,
            ShouldShowEnterCarButton: !isInCar,
            ShouldShowExitCarButton: isInCar,
            ShouldKeepSharedHudRootActive: true,
            InsideCarState: isInCar
        );
}
