using Movaria.Game.Driving;
using Movaria.Game.Hud;
using SkiaSharp;

namespace Movaria.Game.Parking;

/// <summary>The car from above with what its parking sensors see, shown while they measure. Each new car is paired anew.</summary>
public sealed class ParkingSensorUI : HudPart, IOnEveryHud
{
    internal const float HalfCar = 14;

    /// <summary>How the sensors of a bumper are named, after "Front" or "Back".</summary>
    internal static readonly string[] Sides = ["Left", "Middle", "Right"];

    private ParkingSensorsSystem? _parkingSensorSystem;
    private ParkingSensorDisplay[] _displays = [];

    public Element View { get; } =
        new HudPlate { Visible = false }
            .Named("ParkingSensors")
            .Size(92, 118);

    public IReadOnlyList<ParkingSensorDisplay> Displays => _displays;

    public bool IsWanted => _parkingSensorSystem.Alive is { IsWanted: true };

    public void ToggleUseParkingSensor() => _parkingSensorSystem.Alive?.ToggleUseParkingSensors();

    protected override void OnCreated()
    {
        Hud.Places.Minimap.Insert(0, View);
        Listen(Topics.Car.PARKING_SENSORS_INITIALIZED, PairUIWithLogic);
    }

    protected override void OnStarted() => Hud.CarControlButtonsPanel.AddSwitch(new ParkingButton());

    protected override void OnFrame(VehicleController car)
    {
        // A car without sensors can follow one that had them.
        if (!_parkingSensorSystem.IsAlive && View.Visible)
            UpdateVisibilityState(false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Unpair();
    }

    private void PairUIWithLogic(ParkingSensorsSystem sensorSystem)
    {
        Unpair();
        _parkingSensorSystem = sensorSystem;
        _displays =
        [
            .. Sides.SelectMany((name, i) => new ParkingSensorDisplay[] { new("Front" + name, false, i - 1), new("Back" + name, true, i - 1) }),
        ];
        View.Clear();
        View.Holding(new CarFromAbove()).Holding(_displays);
        foreach (var display in _displays)
            display.PairSensor(sensorSystem, Log);

        sensorSystem.Active.OnValueChanged += UpdateVisibilityState;
        sensorSystem.ActiveSensorsChanged += HandleActiveSensorsChanged;
        UpdateVisibilityState(sensorSystem.Active.Value);
        HandleActiveSensorsChanged();
    }

    /// <summary>The car before may still be there for a moment.</summary>
    private void Unpair()
    {
        if (_parkingSensorSystem.Alive is not { } before)
            return;

        before.Active.OnValueChanged -= UpdateVisibilityState;
        before.ActiveSensorsChanged -= HandleActiveSensorsChanged;
    }

    private void UpdateVisibilityState(bool on) => View.Visible = on;

    private void HandleActiveSensorsChanged()
    {
        foreach (var display in _displays.Where(display => display.IsRearSensor))
        {
            if (_parkingSensorSystem!.RearSensorsActive)
                display.UpdateIndicators();
            else
                display.GrayOutIndicators();
        }
    }

    private sealed class CarFromAbove : Element
    {
        protected override void Paint(Painter painter)
        {
            var car = SKRect.Create(Bounds.Width / 2 - 13, Bounds.Height / 2 - 26, 26, 52);
            painter.Fill(car, Palette.Fog, 8);
            painter.Fill(SKRect.Create(car.Left + 3, car.Top + 13, 20, 8), HudPlate.Ground, 3);
            painter.Fill(SKRect.Create(car.Left + 4, car.Bottom - 11, 18, 6), HudPlate.Ground, 3);
        }
    }
}
