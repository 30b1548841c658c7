namespace Movaria.Game.Driving.Controls;

/// <summary>Where the driver's hands and feet are, for the controls on the screen, which move along. A pedal is 1 when down.</summary>
internal readonly record struct ShownInput(float Steering, float Accelerator, float Brake, float Clutch)
{
    public static ShownInput Of(VehicleController car, bool pedalsAreSwapped)
    {
        var input = car.Input;
        var (accelerator, brake) = pedalsAreSwapped ? (input.Brakes, input.Throttle) : (input.Throttle, input.Brakes);
        return new ShownInput(input.Steering, accelerator, brake, 1 - input.Clutch);
    }
}
