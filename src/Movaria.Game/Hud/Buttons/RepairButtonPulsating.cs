using Movaria.Game.Driving;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Driving.Resources;

namespace Movaria.Game.Hud.Buttons;

/// <summary>Opens the service panel, and calls for it while the tank is empty or the car is broken.</summary>
public sealed class RepairButtonPulsating() : CarButton(DrivingAction.Service, Symbol.Wrench)
{
    protected override void OnPressed(VehicleController car) => Hud.CarRepairPanel.Open();

    protected override void Follow(VehicleController car)
    {
        var (fuel, health) = (car.Get<FuelManager>(), car.Get<DamageManager>());
        View.Visible = fuel is not null || health is not null;
        View.AsksForAttention = fuel?.GetResourceValue() <= 0 || health?.GetResourceValue() <= 0;
        View.Show(View.AsksForAttention ? Palette.Amber : null);
    }
}
