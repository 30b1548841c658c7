using Movaria.Cars.Design;
using Movaria.Game.Core;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Game.Driving;

/// <summary>
/// A car that is moved from elsewhere: another player's, an opponent's, a recorded one. Put its object where it
/// belongs in each frame and set what its driver does; wheels, gear and revs follow from the way it covers. It has
/// no vehicle physics and no body. Disabled, it only stands there without a driver, as on a car carrier.
/// </summary>
public sealed class GuidedCar : Component, IDrivenCar
{
    /// <summary>No car covers so many metres in one frame: it has been put somewhere else.</summary>
    private const float Jump = 10;

    private Vector3 _last;
    private float _spin,
        _shifting;

    public GuidedCar(CarDesign design, VehicleSpec spec)
    {
        (Design, Spec, Rpm) = (design, spec, spec.Engine.IdleRpm);
        Lights = new VehicleLights(this);
    }

    public CarDesign Design { get; }

    public VehicleSpec Spec { get; }

    public VehicleLights Lights { get; }

    public bool IsRunning { get; set; } = true;

    /// <summary>0 to 1, as the brakes.</summary>
    public float Throttle { get; set; }

    public float Brakes { get; set; }

    public bool Horn { get; set; }

    /// <summary>Of the front wheels, in degrees to the right.</summary>
    public float SteerAngle { get; set; }

    /// <summary>In m/s, negative in reverse.</summary>
    public float Speed { get; private set; }

    public int Gear { get; private set; } = 1;

    public float Rpm { get; private set; }

    public bool IsHeard => ActiveAndEnabled;

    public CarReadings Readings =>
        new(IsRunning, IsRunning, Rpm, IsRunning ? Throttle : 0, Throttle, Brakes, Gear, _shifting > 0, Horn, Speed, SteerAngle);

    public WheelStance? StanceOf(int wheel) => Enabled ? new WheelStance(0, wheel < 2 ? SteerAngle : 0, _spin) : null;

    protected override void OnEnabled() => _last = Transform.Position;

    protected override void OnLateFrame()
    {
        Lights.Step(Time.Delta);
        var way = Transform.Position - _last;
        _last = Transform.Position;
        if (Time.Delta == 0 || way.Length() > Jump)
            return;

        float driven = Vector3.Dot(way, Transform.Forward);
        _spin = (_spin + driven / Spec.Rear.Tyre.Radius) % MathF.Tau;
        // A way that comes over a network is never quite even.
        Speed = float.Lerp(Speed, driven / Time.Delta, Lag.Share(Time.Delta, 0.1f));
        Shift();
        float revs = IsRunning ? MathF.Max(Spec.Engine.IdleRpm, MathF.Min(RpmIn(Gear), Spec.Engine.RedlineRpm)) : 0;
        Rpm = float.Lerp(Rpm, revs, Lag.Share(Time.Delta, 0.08f));
    }

    /// <summary>As an automatic does: a foot on the pedal lets each gear rev higher.</summary>
    private void Shift()
    {
        _shifting = MathF.Max(0, _shifting - Time.Delta);
        if (_shifting > 0)
            return;

        int gear = Gear;
        float eager = Spec.Engine.RedlineRpm * float.Lerp(0.45f, 0.95f, Throttle);
        if (Speed < -0.5f)
            gear = -1;
        else if (Gear < 1)
            gear = Speed > 0.5f ? 1 : Gear;
        else if (Gear < Spec.Gearbox.Ratios.Length && RpmIn(Gear) > eager)
            gear++;
        // Not back into a gear that it would leave at once.
        else if (Gear > 1 && RpmIn(Gear - 1) < 0.8f * eager)
            gear--;
        if (gear != Gear)
            (Gear, _shifting) = (gear, Spec.Gearbox.ShiftSeconds);
    }

    private float RpmIn(int gear)
    {
        float ratio = gear < 1 ? Spec.Gearbox.Reverse : Spec.Gearbox.Ratios[gear - 1];
        return MathF.Abs(Speed) / Spec.Rear.Tyre.Radius * ratio * Spec.Gearbox.FinalDrive * 60 / MathF.Tau;
    }
}
