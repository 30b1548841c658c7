using Movaria.Physics.Bodies;
using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles;

/// <summary>Drag, and lift or downforce at each axle.</summary>
internal static class Aerodynamics
{
    private const float HalfAirDensity = 0.6f;

    public static void Push(WheelSet wheels, PhysicsBody body, VehicleSpec spec)
    {
        Vector3 velocity = body.Velocity;
        float speed = velocity.Length();
        if (speed < 1)
            return;
        Pose pose = body.Pose;
        wheels.AddForce(-velocity * (speed * HalfAirDensity * spec.Aero.DragArea));

        float along = Vector3.Dot(velocity, Vector3.Transform(Vector3.UnitZ, pose.Rotation));
        Vector3 down = -Vector3.Transform(Vector3.UnitY, pose.Rotation) * (HalfAirDensity * along * along);
        float reach = spec.Chassis.Wheelbase / 2;
        wheels.AddForce(down * spec.Aero.FrontDownforce, pose.ToWorld(new Vector3(0, 0.3f, reach)));
        wheels.AddForce(down * spec.Aero.RearDownforce, pose.ToWorld(new Vector3(0, 0.3f, -reach)));
    }
}
