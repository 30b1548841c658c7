using Movaria.Cars.Drawing;
using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Game.Cars.Suspension;

/// <summary>The wheels and the centre of mass of a car as they are set, and how it stands and drives with that.</summary>
public sealed class SuspensionSetup
{
    /// <summary>What is left of a spring that is pressed together.</summary>
    private const float SpringSeat = 0.07f;

    private const float LeastTravel = 0.035f;

    private readonly VehicleSpec _built;
    private readonly SuspensionWheel[] _stock;

    public SuspensionSetup(VehicleSpec built)
    {
        (_built, _stock, Wheels) = (built, WheelsOf(built), WheelsOf(built));
        CenterOfMass = StockCenterOfMass = new Vector3(
            0,
            built.Chassis.CenterOfMassHeight,
            built.Chassis.Wheelbase * (built.Chassis.FrontWeight - 0.5f)
        );
    }

    public IReadOnlyList<SuspensionWheel> Wheels { get; }

    /// <summary>In metres from the car's origin.</summary>
    public Vector3 CenterOfMass { get; set; }

    public Vector3 StockCenterOfMass { get; }

    public AxleStance Front => StanceOf(0);

    public AxleStance Rear => StanceOf(2);

    /// <summary>Its wheels against what is untouched; an entry of the defaults goes before how the car is built.</summary>
    public SuspensionBaseline[] Baselines(CarSuspensionDefaults? defaults) =>
        [.. Wheels.Zip(_stock, (wheel, stock) => SuspensionBaseline.Of(wheel, stock, defaults))];

    /// <summary>The figures of a car with these settings in place of its own.</summary>
    public VehicleSpec Tune(VehicleSpec spec)
    {
        var (front, rear) = (Tuned(_built.Front, 0, Front), Tuned(_built.Rear, 2, Rear));
        return spec with { Chassis = Balanced(front, rear, (Front.Lower + Rear.Lower) / 2), Front = front, Rear = rear };
    }

    private static SuspensionWheel[] WheelsOf(VehicleSpec spec)
    {
        float reach = spec.Chassis.Wheelbase / 2;
        return [Wheel("FrontLeft", -1), Wheel("FrontRight", 1), Wheel("RearLeft", -1), Wheel("RearRight", 1)];

        SuspensionWheel Wheel(string name, float side)
        {
            bool isFront = name.StartsWith("Front", StringComparison.Ordinal);
            var axle = isFront ? spec.Front : spec.Rear;
            float mass = spec.Chassis.Mass / 2 * (isFront ? spec.Chassis.FrontWeight : 1 - spec.Chassis.FrontWeight),
                omega = MathF.Tau * axle.RideFrequency,
                damper = 2 * axle.Damping * omega * mass;
            return new SuspensionWheel
            {
                Name = name,
                CarMass = spec.Chassis.Mass,
                LocalPosition = new Vector3(side * axle.Track / 2, axle.Tyre.Radius, isFront ? reach : -reach),
                SpringMaxForce = mass * (9.81f + omega * omega * axle.BumpTravel),
                DamperMaxBumpForce = 0.8f * damper,
                DamperMaxReboundForce = 1.2f * damper,
                SpringMaxLength = axle.BumpTravel + axle.DroopTravel + SpringSeat,
            };
        }
    }

    private AxleStance StanceOf(int wheel)
    {
        var (now, stock) = (Wheels[wheel], _stock[wheel]);
        return new AxleStance(
            (stock.SpringMaxLength - now.SpringMaxLength) / 2,
            now.Camber,
            MathF.Abs(now.LocalPosition.X) - MathF.Abs(stock.LocalPosition.X)
        );
    }

    private AxleSpec Tuned(AxleSpec axle, int wheel, AxleStance stance)
    {
        var (now, stock) = (Wheels[wheel], _stock[wheel]);
        float stiffer = now.SpringMaxForce / stock.SpringMaxForce,
            damped = now.DamperMaxBumpForce / stock.DamperMaxBumpForce;
        // A little lean inwards holds the outer tyre flat in a bend; more only stands on its edge.
        float inwards = -now.Camber,
            edge = 1 - 0.0015f * inwards * inwards,
            bend = 1 + 0.012f * inwards - 0.003f * inwards * inwards;
        return axle with
        {
            Track = axle.Track + 2 * stance.Offset,
            RideFrequency = axle.RideFrequency * MathF.Sqrt(stiffer),
            Damping = axle.Damping * damped / MathF.Sqrt(stiffer),
            // Soft springs come with far softer anti-roll bars, so that the difference is seen in a bend.
            AntiRoll = axle.AntiRoll * MathF.Pow(stiffer, 3),
            BumpTravel = MathF.Max(LeastTravel, axle.BumpTravel - stance.Lower),
            DroopTravel = MathF.Max(LeastTravel, axle.DroopTravel - stance.Lower),
            Tyre = axle.Tyre with
            {
                Grip = axle.Tyre.Grip * now.ForwardGrip * edge,
                LateralGrip = axle.Tyre.LateralGrip * now.SideGrip / now.ForwardGrip * bend / edge,
            },
        };
    }

    private ChassisSpec Balanced(AxleSpec front, AxleSpec rear, float lower)
    {
        var chassis = _built.Chassis;
        // Whatever is set, the tyres let go before the car falls over.
        float margin = MathF.Min(1.15f, Steadiness(_built.Front, _built.Rear) / chassis.CenterOfMassHeight);
        return chassis with
        {
            CenterOfMassHeight = Math.Clamp(CenterOfMass.Y - lower, 0.1f, Steadiness(front, rear) / margin),
            FrontWeight = Math.Clamp(0.5f + CenterOfMass.Z / chassis.Wheelbase, 0.3f, 0.75f),
            GroundClearance = chassis.GroundClearance + MathF.Max(0, -lower),
        };
    }

    /// <summary>The height from which the car would fall over in its fastest bend.</summary>
    private static float Steadiness(AxleSpec front, AxleSpec rear) =>
        MathF.Min(front.Track / (front.Tyre.Grip * front.Tyre.LateralGrip), rear.Track / (rear.Tyre.Grip * rear.Tyre.LateralGrip)) / 2;
}
