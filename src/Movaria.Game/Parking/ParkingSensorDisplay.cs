using SkiaSharp;

namespace Movaria.Game.Parking;

/// <summary>What one sensor sees: three bars, from the bumper outwards, that light up red, yellow and green.</summary>
/// <param name="side">-1 left, 0 middle, 1 right.</param>
public sealed class ParkingSensorDisplay(string sensorName, bool isRearSensor, int side) : Element
{
    private const float Innermost = 25,
        Apart = 7,
        Sweep = 38,
        Gap = 5;

    private static readonly SKColor DeactivatedColor = Palette.Paper.WithAlpha(16),
        ActiveColor = Palette.Paper.WithAlpha(84);

    private readonly SKColor[] _bars = [ActiveColor, ActiveColor, ActiveColor];
    private ParkingSensorsSystem _parkingSystem = null!;

    public string SensorName => sensorName;

    public bool IsRearSensor => isRearSensor;

    /// <summary>How many of its bars are lit.</summary>
    public int Level { get; private set; }

    public void PairSensor(ParkingSensorsSystem sensorSystem, Log log)
    {
        _parkingSystem = sensorSystem;
        if (!sensorSystem.SensorPositions.TryGetValue(sensorName, out var sensor))
        {
            log.Warning($"Parking sensor with name {sensorName} not found.");
            return;
        }

        sensor.OnSensorDetecting += SensorLevelUpdate;
        sensor.OnSensorNotDetecting += UpdateIndicators;
    }

    public void SensorLevelUpdate(float distance)
    {
        Level =
            distance < _parkingSystem.NearThreshold ? 3
            : distance < _parkingSystem.MediumThreshold ? 2
            : distance < _parkingSystem.FarThreshold ? 1
            : 0;
        Show(Level > 0 ? Palette.Go : ActiveColor, Level > 1 ? Palette.Amber : ActiveColor, Level > 2 ? Palette.Brake : ActiveColor);
    }

    public void UpdateIndicators() => SensorLevelUpdate(float.PositiveInfinity);

    public void GrayOutIndicators()
    {
        Level = 0;
        Show(DeactivatedColor, DeactivatedColor, DeactivatedColor);
    }

    protected override void Paint(Painter painter)
    {
        var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2 + (isRearSensor ? ParkingSensorUI.HalfCar : -ParkingSensorUI.HalfCar));
        float towards = isRearSensor ? 90 - side * Sweep : -90 + side * Sweep;
        for (int bar = 0; bar < _bars.Length; bar++)
            painter.Arc(middle, Innermost + (2 - bar) * Apart, towards - (Sweep - Gap) / 2, Sweep - Gap, _bars[bar], 4);
    }

    private void Show(SKColor far, SKColor middle, SKColor near)
    {
        if ((_bars[0], _bars[1], _bars[2]) == (far, middle, near))
            return;

        (_bars[0], _bars[1], _bars[2]) = (far, middle, near);
        Invalidate();
    }
}
