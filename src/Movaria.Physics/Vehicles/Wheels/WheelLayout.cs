using Movaria.Physics.Vehicles.Specs;

namespace Movaria.Physics.Vehicles.Wheels;

internal static class WheelLayout
{
    /// <summary>Front left, front right, rear left, rear right: all code counts on this order.</summary>
    public static Wheel[] FourWheels(VehicleSpec spec)
    {
        float reach = spec.Chassis.Wheelbase / 2,
            weight = spec.Chassis.Mass * 9.81f / 2;
        float front = weight * spec.Chassis.FrontWeight,
            rear = weight - front;
        return
        [
            new Wheel(spec.Front, new Vector3(-spec.Front.Track / 2, spec.Front.Tyre.Radius, reach), true, front),
            new Wheel(spec.Front, new Vector3(spec.Front.Track / 2, spec.Front.Tyre.Radius, reach), true, front),
            new Wheel(spec.Rear, new Vector3(-spec.Rear.Track / 2, spec.Rear.Tyre.Radius, -reach), false, rear),
            new Wheel(spec.Rear, new Vector3(spec.Rear.Track / 2, spec.Rear.Tyre.Radius, -reach), false, rear),
        ];
    }

    /// <summary>The inner wheel runs a tighter circle and so turns further in.</summary>
    public static void Steer(Wheel[] wheels, VehicleSpec spec, float angle)
    {
        float tangent = MathF.Tan(float.DegreesToRadians(angle));
        float half = spec.Front.Track / 2 / spec.Chassis.Wheelbase * 0.6f;
        wheels[0].Steer = float.RadiansToDegrees(MathF.Atan(tangent / (1 + tangent * half)));
        wheels[1].Steer = float.RadiansToDegrees(MathF.Atan(tangent / (1 - tangent * half)));
    }
}
