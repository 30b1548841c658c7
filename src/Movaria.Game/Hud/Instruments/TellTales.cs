using Movaria.Game.Driving;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>The warning lights over the speedometer. Each is there only while it is lit.</summary>
internal sealed class TellTales : HudPart, IOnEveryHud
{
    // Traction and stability control work in pulses; their lamp stays on between them.
    private const float Afterglow = 0.6f;

    private readonly Row _row = new Row(Space.S).Packs(Align.Center);
    private readonly HudPlate _plate = new();
    private readonly Label _driveMode = new("", TypeScale.Label, Palette.Signal);
    private readonly List<(Icon Lamp, Func<VehicleController, bool> IsLit)> _lamps = [];
    private double _slippedAt = double.MinValue;
    private string? _driveModeKey;

    protected override void OnCreated()
    {
        AddLamp(Symbol.CarLightDimmed, Palette.Go, car => car.Lights is { IsLowBeamOn: true, IsHighBeamOn: false });
        AddLamp(Symbol.CarLightHigh, Palette.Route, car => car.Lights.IsHighBeamOn);
        AddLamp(Symbol.Wiper, Palette.Paper, car => StateOf(car).WipersState.Value > 0);
        AddLamp(Symbol.CarCruiseControl, Palette.Go, car => car.CruiseControl.IsOn);
        AddLamp(Symbol.Seatbelt, Palette.Brake, _ => Hud.EngineActive && UIInGameBase.Mode.MindsSeatBelt && !UIInGameBase.VehicleManager.SeatbeltOn);
        AddLamp(Symbol.CarBrakeParking, Palette.Brake, car => car.Input.Handbrake > 0);
        AddLamp(Symbol.CarTractionControl, Palette.Amber, _ => Time.Now - _slippedAt < Afterglow);
        _row.Add(_driveMode);
        Hud.Layout.Dial.Add(_plate.Holding(_row).Named("TellTales").Pad(10, 0).High(30).Pin(Anchor.Top, top: ResourceMeter.Reach - 30 - Space.S));
    }

    protected override void OnFrame(VehicleController car)
    {
        if (car.SpeedKmh > 20 && (car.State.TractionActive || car.State.StabilityActive))
            _slippedAt = Time.Now;

        var mode = Hud.CarControlButtonsPanel.DriveModeButton;
        if (_driveModeKey != mode.TextKey)
            _driveMode.SetLocalizedText(_driveModeKey = mode.TextKey);
        bool isAnyLit = _driveMode.Visible = !mode.IsNormalMode();
        foreach (var (lamp, isLit) in _lamps)
            isAnyLit |= lamp.Visible = isLit(car);
        _plate.Visible = isAnyLit;
    }

    private void AddLamp(Symbol symbol, SKColor color, Func<VehicleController, bool> isLit)
    {
        var lamp = symbol.Icon(20, color).Named($"{symbol}Lamp");
        _row.Add(lamp);
        _lamps.Add((lamp, isLit));
    }
}
