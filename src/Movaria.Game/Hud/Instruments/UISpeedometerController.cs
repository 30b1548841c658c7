using Movaria.Game.Cars;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Hud.Gears;
using Movaria.Game.Options;

namespace Movaria.Game.Hud.Instruments;

/// <summary>Gives the car the dial that suits its kind, and keeps the instruments up to date.</summary>
public sealed class UISpeedometerController : HudPart
{
    private const float GaugeLerpTime = 0.08f;

    private readonly Speedometer _speedometer = new();
    private readonly RevLimiterBounce _bounce = new();
    private float _revs;

    public void Setup(VehicleController car)
    {
        if (car.Spec.Engine.IsElectric)
        {
            // No revs to watch: the ring shows how much of its power the motor gives.
            _speedometer.SetDial(new RadialGauge(1) { Thickness = 6 });
            return;
        }

        float red = car.Engine.MaxRpm;
        float end = MathF.Ceiling(red * 1.1f / 500) * 500;
        _speedometer.SetDial(
            CarsManager.InstanceOrNull?.GetCarCategory(car.Design.Id) switch
            {
                CarCategory.Hypercar or CarCategory.Supercar or CarCategory.Coupe => new RadialGauge(end, red)
                {
                    Thickness = 4,
                    LabelEvery = 1000,
                    LabelUnit = 1000,
                },
                CarCategory.Truck or CarCategory.Bus => new RadialGauge(end, red)
                {
                    Thickness = 5,
                    LabelEvery = 500,
                    LabelUnit = 100,
                },
                _ => new RadialGauge(end, red) { Thickness = 6 },
            }
        );
    }

    protected override void OnCreated() => Hud.Layout.Dial.Add(_speedometer.Pin(Anchor.Center));

    protected override void OnFrame(VehicleController car)
    {
        var slot = Hud.GearBoxCursor.CurrentGearBoxElement;
        var reading = new Reading(
            (int)SpeedConverter.ConvertSpeed(MathF.Abs(car.Speed)),
            SpeedConverter.GetSpeedUnit(),
            UIManualGearbox.GetGearText(car.Transmission.Gear, car.Spec.Engine.IsElectric),
            Hud.Driver.HasManualGearbox || slot.Type == GearType.Reverse || car.Spec.Engine.IsElectric ? "" : slot.Text,
            car.Engine.Ignition,
            car.Lights.IsLeftBlinkerLit,
            car.Lights.IsRightBlinkerLit
        );
        _revs = car.Spec.Engine.IsElectric
            ? float.Lerp(_revs, Math.Clamp(car.Engine.Power / car.Engine.PeakPower, 0, 1), Lag.Share(Time.Delta, GaugeLerpTime))
            : float.Lerp(_revs, _bounce.Follow(car.Engine, Time.Delta), Lag.Share(Time.Delta, _bounce.LerpTime ?? GaugeLerpTime));
        _speedometer.Show(reading, _revs);
        Hud.Layout.IsInCockpit = StateOf(car).IsInterior.Value;
        Hud.Layout.Dial.Visible = !Hud.Layout.IsInCockpit;
    }
}
