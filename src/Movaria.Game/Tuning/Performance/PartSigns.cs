using Movaria.Game.Cars.Performance;

namespace Movaria.Game.Tuning.Performance;

/// <summary>The sign of each part and engine.</summary>
internal static class PartSigns
{
    public static Symbol Of(CarPart part) =>
        part.ObjectName switch
        {
            "Engine" => Symbol.Piston,
            "Turbo" => Symbol.CarTurbocharger,
            "Exhaust" => Symbol.Pipe,
            "Electronics" => Symbol.Memory,
            "Motor" => Symbol.EngineOutline,
            "Battery" => Symbol.CarBattery,
            "Inverter" => Symbol.SineWave,
            "Gearbox" => Symbol.CarShiftPattern,
            "Lightweight" => Symbol.Feather,
            _ => Symbol.Wrench,
        };

    public static Symbol Of(CarEngine engine) => engine.IsElectric ? Symbol.Flash : Symbol.Engine;
}
