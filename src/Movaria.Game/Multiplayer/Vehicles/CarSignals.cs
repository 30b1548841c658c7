using Movaria.Game.Driving;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Vehicles;

/// <summary>What a driver does at this moment. It travels with the car's motion, 20 times a second.</summary>
/// <param name="SteerAngle">Of the front wheels, in degrees to the right.</param>
internal readonly record struct CarSignals(
    float Throttle,
    float Brakes,
    float SteerAngle,
    LightsState Beam,
    BlinkerState Indicator,
    bool Hazard,
    bool IsFlashing,
    bool Horn,
    bool IsRunning
) : IWireRecord<CarSignals>
{
    private const float LargestAngle = 60;

    public static CarSignals Of(IDrivenCar car)
    {
        var (readings, lights) = (car.Readings, car.Lights);
        return new CarSignals(
            readings.Throttle,
            readings.Brakes,
            readings.SteerAngle,
            lights.Beam,
            lights.Indicator,
            lights.Hazard,
            lights.IsFlashing,
            readings.Horn,
            readings.IsRunning
        );
    }

    public static CarSignals Read(ref WireReader reader)
    {
        float throttle = reader.Byte() / 255f,
            brakes = reader.Byte() / 255f,
            angle = (sbyte)reader.Byte() / 127f * LargestAngle;
        int switches = reader.Byte();
        return new CarSignals(
            throttle,
            brakes,
            angle,
            (LightsState)(switches & 3),
            // The fourth number stands for nothing.
            (BlinkerState)(switches >> 2 & 3) is var side
            && Enum.IsDefined(side)
                ? side
                : BlinkerState.None,
            (switches & 16) != 0,
            (switches & 32) != 0,
            (switches & 64) != 0,
            (switches & 128) != 0
        );
    }

    public void Write(WireWriter writer)
    {
        writer.Byte(Share(Throttle));
        writer.Byte(Share(Brakes));
        writer.Byte((byte)(sbyte)(Math.Clamp(SteerAngle / LargestAngle, -1, 1) * 127));
        writer.Byte((byte)((int)Beam | (int)Indicator << 2 | (Hazard ? 16 : 0) | (IsFlashing ? 32 : 0) | (Horn ? 64 : 0) | (IsRunning ? 128 : 0)));
    }

    public void ApplyTo(GuidedCar car)
    {
        (car.Throttle, car.Brakes, car.SteerAngle) = (Throttle, Brakes, SteerAngle);
        (car.Horn, car.IsRunning) = (Horn, IsRunning);
        (car.Lights.Beam, car.Lights.Indicator) = (Beam, Indicator);
        (car.Lights.Hazard, car.Lights.IsFlashing) = (Hazard, IsFlashing);
    }

    private static byte Share(float value) => (byte)(Math.Clamp(value, 0, 1) * 255);
}
