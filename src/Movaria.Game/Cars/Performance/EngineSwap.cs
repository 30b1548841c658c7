using Movaria.Cars;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Game.Cars.Performance;

/// <summary>Fits another engine into a car: gears, clutch and top speed follow what it gives and how fast it turns.</summary>
internal static class EngineSwap
{
    public static VehicleSpec WithEngine(this VehicleSpec built, VehicleSpec tuned, EngineSpec? engine)
    {
        if (engine is null)
            return tuned with { Engine = built.Engine, Gearbox = built.Gearbox };

        float stretch = MathF.Cbrt(DrivingFigures.PeakPower(engine) / DrivingFigures.PeakPower(built.Engine)),
            revs = engine.RedlineRpm / built.Engine.RedlineRpm,
            torque = engine.Torque.Max(point => point[1]) / built.Engine.Torque.Max(point => point[1]);
        var box = built.Gearbox;
        return tuned with
        {
            Engine = engine,
            Gearbox = box with
            {
                // An electric motor pulls from standstill to top speed in one gear.
                Ratios = engine.IsElectric ? [box.Ratios[^1]] : box.Ratios,
                Reverse = engine.IsElectric ? box.Ratios[^1] : box.Reverse,
                FinalDrive = box.FinalDrive * revs / stretch,
                ClutchTorque = box.ClutchTorque * MathF.Max(1, torque),
                LaunchRpm = engine.IsElectric ? 1.5f * engine.IdleRpm : box.LaunchRpm * revs,
                SpeedLimit = box.SpeedLimit * stretch,
            },
        };
    }
}
