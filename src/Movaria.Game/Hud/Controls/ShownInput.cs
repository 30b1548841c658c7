using Movaria.Game.Driving;

namespace Movaria.Game.Hud.Controls;

/// <summary>Where the driver's hands and feet are, for the controls and bars that move along. A pedal is 1 when down.</summary>
internal readonly record struct ShownInput(float Steering, float Accelerator, float Brake, float Clutch)
{
    public static ShownInput Of(VehicleController car, AutomaticPedals pedals)
    {
        // The brake that holds a standing car is nobody's foot.
        float brake = pedals.IsHolding && car.Input.Brakes <= AutomaticPedals.HoldingBrake ? 0 : car.Input.Brakes;
        var (accelerator, brakePedal) = pedals.AreSwapped ? (brake, car.Input.Throttle) : (car.Input.Throttle, brake);
        return new ShownInput(car.Input.Steering, accelerator, brakePedal, 1 - car.Input.Clutch);
    }
}
