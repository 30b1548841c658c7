using Movaria.Game.Driving;
using Movaria.Game.Hud;
using SkiaSharp;

namespace Movaria.Game.Parking;

/// <summary>
/// The car from above with what its parking sensors see. It comes when the driver backs up or creeps towards something,
/// and goes when he has stopped: at a red light it would only be in the way. Each new car is paired anew.
/// </summary>
public sealed class ParkingSensorUI : HudPart, IOnEveryHud
{
    internal const float HalfCar = 14;

    /// <summary>It stays so long after the car has stopped, or has nothing near any more.</summary>
    private const float SecondsToLinger = 2;

    /// <summary>In m/s. Who drives off passes through it in less time than a parking manoeuvre takes.</summary>
    private const float SlowestCreeping = 0.2f,
        FastestCreeping = 2.5f,
        SecondsOfCreeping = 0.8f;

    /// <summary>How the sensors of a bumper are named, after "Front" or "Back".</summary>
    internal static readonly string[] Sides = ["Left", "Middle", "Right"];

    private ParkingSensorsSystem? _parkingSensorSystem;
    private ParkingSensorDisplay[] _displays = [];
    private float _lingers,
        _creeps;

    public Element View { get; } =
        new HudPlate { Visible = false }
            .Named("ParkingSensors")
            .Size(92, 118);

    public IReadOnlyList<ParkingSensorDisplay> Displays => _displays;

    public bool IsWanted => _parkingSensorSystem.Alive is { IsWanted: true };

    /// <summary>Switched on by hand, the picture shows itself for a moment.</summary>
    public void ToggleUseParkingSensor()
    {
        _parkingSensorSystem.Alive?.ToggleUseParkingSensors();
        _lingers = SecondsToLinger;
    }

    protected override void OnCreated()
    {
        Hud.Places.Sensors.Add(View);
        Listen(Topics.Car.PARKING_SENSORS_INITIALIZED, PairUIWithLogic);
    }

    protected override void OnStarted() => Hud.CarControlButtonsPanel.AddSwitch(new ParkingButton());

    protected override void OnFrame(VehicleController car)
    {
        float speed = MathF.Abs(car.Speed);
        _creeps = speed is > SlowestCreeping and < FastestCreeping && IsAnythingNear() ? _creeps + Time.Delta : 0;
        if (car.Transmission.Gear < 0 || _creeps > SecondsOfCreeping)
            _lingers = SecondsToLinger;
        else
            _lingers = speed < FastestCreeping ? _lingers - Time.Delta : 0;
        View.Visible = _lingers > 0 && _parkingSensorSystem.Alive is { Active.Value: true };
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
        _lingers = 0;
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

    /// <summary>Also hides it when the player gets out, because after that this part of the HUD isn't updated.</summary>
    private void UpdateVisibilityState(bool isMeasuring) => View.Visible &= isMeasuring;

    private bool IsAnythingNear()
    {
        foreach (var display in _displays)
        {
            if (display.Level > 0)
                return true;
        }

        return false;
    }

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
