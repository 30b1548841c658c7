/*
 * Reads the car's state each frame and passes it to the gauges and lamps, then has the elements
 * show themselves. With the view outside, the frame ends before any of this, and the rev limiter's
 * bounce stands still too. Fuel and health come from managers that may be absent; their values are
 * then null, which the gauges and lamps each handle in their own way.
 */
using Movaria.Game.Cockpit.Gauges;
using Movaria.Game.Driving;
using Movaria.Game.Driving.Resources;
using Movaria.Game.States;

namespace Movaria.Game.Cockpit;

/// <summary>Feeds gauges and warning lamps from the car, while the view is inside.</summary>
public sealed class VehicleDashboardController : Component
{
    private readonly RevLimiterBounce _bounce = new();
    private VehicleController _car = null!;
    private CarState _carState = null!;

    public required DashboardElementsContainer Elements { get; init; }

    protected override void OnCreated()
    {
        _car = Object.GetInParents<VehicleController>()!;
        _carState = _car.Object.GetRequired<CarContainer>().CarState;
    }

    protected override void OnFrame()
    {
        if (!_carState.IsInterior.Value)
            return;

        float? fuel = FuelManager.InstanceOrNull?.GetResourceValue();
        UpdateGauges(fuel);
        UpdateLights(Elements.DashboardLights, fuel, DamageManager.InstanceOrNull?.GetResourceValue());
        Elements.Show();
    }

    private void UpdateGauges(float? fuel)
    {
        // Followed once per frame, ahead of the loop, since both the revs and the LerpTime read
        // below come from it.
        float revs = _bounce.Follow(_car.Engine, Time.Delta);
        foreach (var gauge in Elements.Gauges)
        {
            // Null takes the override away again from gauges that don't show revs.
            gauge.LerpTimeOverride = gauge.Type == GaugeType.RPM ? _bounce.LerpTime : null;
            // The last case takes in the remaining gauge types: they show fuel, and a full 1 when
            // there is no fuel value.
            float value = gauge.Type switch
            {
                GaugeType.RPM => revs,
                GaugeType.Speed => _car.SpeedKmh,
                GaugeType.Gear => _car.Transmission.Gear,
                _ => fuel ?? 1,
            };
            gauge.UpdateGauge(value, _car.Engine.IsRunning);
        }
    }

    private void UpdateLights(DashboardLights lights, float? fuel, float? health)
    {
        lights.LeftBlinker.ToggleActive(_car.Lights.IsLeftBlinkerLit);
        lights.RightBlinker.ToggleActive(_car.Lights.IsRightBlinkerLit);
        lights.HazardLights.ToggleActive(_car.Lights.Hazard);
        // Lit only in a mode that minds the belt and while the belt is known to be off; without a
        // level manager the comparison with null is false and the lamp stays dark.
        lights.Seatbelt.ToggleActive(
            GameStateManager.Mode is { MindsSeatBelt: true } && LevelManager.InstanceOrNull?.VehicleControllerManager.SeatbeltOn == false,
            Time.Delta
        );
        lights.Wipers.ToggleActive(_carState.WipersState.Value > 0);
        // A missing health is not below any limit, so the lamp stays off. At 0.3 only this one is
        // lit, at 0.1 the engine lamp as well.
        lights.Oil.ToggleActive(health < 0.5f);
        lights.Handbrake.ToggleActive(_car.Input.Handbrake > 0.1f);
        lights.Engine.ToggleActive(health < 0.2f, Time.Delta);
        lights.CruiseControl.ToggleActive(_car.CruiseControl.IsOn);
        lights.LightsLong.ToggleActive(_car.Lights.IsHighBeamOn);
        // Low beam and fog light are values of the same Beam, so these two lamps are never lit
        // together.
        lights.LightsShort.ToggleActive(_car.Lights.Beam == LightsState.LowBeamLights);
        lights.LightsFog.ToggleActive(_car.Lights.Beam == LightsState.FogLights);
        lights.LowFuel.ToggleActive(fuel < 0.2f);
        lights.Sport.ToggleActive(_car.DriveModes.Index > 0);
    }
}
