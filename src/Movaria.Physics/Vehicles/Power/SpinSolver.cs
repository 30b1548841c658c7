using Movaria.Physics.Vehicles.Specs;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Vehicles.Power;

/// <summary>
/// Finds the speeds of engine and wheels at the end of a slice. Tyres, brakes, clutch and differentials all pull at
/// them, each far too stiff to be stepped on its own, so they are solved together: every one in turn corrects the
/// speeds within the torque it can give, until all agree. Locked wheels, a slipping clutch and a stalled engine need
/// no special cases.
/// </summary>
internal static class SpinSolver
{
    private const int Rounds = 10;

    public struct Shaft
    {
        public float EngineSpeed,
            EngineInertia;
        public float Ratio,
            ClutchTorque;

        /// <summary>Set by the solver: what the clutch really carried.</summary>
        public float CarriedTorque;
        public DriveSpec Drive;
    }

    public static void SolveFree(Wheel[] wheels, float dt)
    {
        foreach (Wheel wheel in wheels)
        {
            float ground = 0,
                brake = 0;
            for (int round = 0; round < 3; round++)
            {
                TurnByGround(wheel, ref ground, dt);
                TurnByBrake(wheel, ref brake, dt);
            }
        }
    }

    /// <param name="wheels">Front left, front right, rear left, rear right.</param>
    public static void Solve(Wheel[] wheels, ref Shaft shaft, float dt)
    {
        Span<float> ground = stackalloc float[4];
        Span<float> brake = stackalloc float[4];
        Span<float> share =
        [
            shaft.Drive.FrontShare / 2,
            shaft.Drive.FrontShare / 2,
            (1 - shaft.Drive.FrontShare) / 2,
            (1 - shaft.Drive.FrontShare) / 2,
        ];
        float clutch = 0,
            frontLock = 0,
            rearLock = 0,
            centerLock = 0;
        bool hasClutch = shaft.Ratio != 0 && shaft.ClutchTorque > 0;
        bool drivesFront = shaft.Drive.FrontShare > 0,
            drivesRear = shaft.Drive.FrontShare < 1;

        float clutchMobility = 1 / shaft.EngineInertia;
        for (int i = 0; i < 4; i++)
            clutchMobility += shaft.Ratio * shaft.Ratio * share[i] * share[i] / wheels[i].Axle.WheelInertia;

        for (int round = 0; round < Rounds; round++)
        {
            for (int i = 0; i < 4; i++)
            {
                TurnByGround(wheels[i], ref ground[i], dt);
                TurnByBrake(wheels[i], ref brake[i], dt);
            }
            if (hasClutch)
            {
                float gearboxSpeed = 0;
                for (int i = 0; i < 4; i++)
                    gearboxSpeed += share[i] * wheels[i].SpinSpeed;
                float change = Bounded(ref clutch, (shaft.EngineSpeed - shaft.Ratio * gearboxSpeed) / clutchMobility, shaft.ClutchTorque * dt);
                shaft.EngineSpeed -= change / shaft.EngineInertia;
                for (int i = 0; i < 4; i++)
                    wheels[i].SpinSpeed += change * shaft.Ratio * share[i] / wheels[i].Axle.WheelInertia;
            }
            if (drivesFront)
                Lock(wheels[0], wheels[1], ref frontLock, shaft.Drive.FrontLock * dt);
            if (drivesRear)
                Lock(wheels[2], wheels[3], ref rearLock, shaft.Drive.RearLock * dt);
            if (drivesFront && drivesRear)
                LockAxles(wheels, ref centerLock, shaft.Drive.CenterLock * dt);
        }
        shaft.CarriedTorque = clutch / dt;
    }

    private static void TurnByGround(Wheel wheel, ref float given, float dt)
    {
        if (!wheel.IsGrounded)
            return;
        float radius = wheel.Axle.Tyre.Radius,
            inertia = wheel.Axle.WheelInertia;
        wheel.Tyre.Linearise(wheel.ForwardSpeed - wheel.SpinSpeed * radius, out float offset, out float rate);
        float free = wheel.SpinSpeed - given / inertia;
        float push = dt * radius / inertia;
        float settled = (free + push * (offset + rate * wheel.ForwardSpeed)) / (1 + push * radius * rate);
        given = inertia * (settled - free);
        wheel.SpinSpeed = settled;
    }

    private static void TurnByBrake(Wheel wheel, ref float given, float dt)
    {
        float inertia = wheel.Axle.WheelInertia;
        wheel.SpinSpeed -= Bounded(ref given, wheel.SpinSpeed * inertia, wheel.BrakeTorque * dt) / inertia;
    }

    private static void Lock(Wheel a, Wheel b, ref float given, float limit)
    {
        float inertia = a.Axle.WheelInertia;
        float change = Bounded(ref given, (a.SpinSpeed - b.SpinSpeed) * inertia / 2, limit) / inertia;
        a.SpinSpeed -= change;
        b.SpinSpeed += change;
    }

    private static void LockAxles(Wheel[] wheels, ref float given, float limit)
    {
        float front = wheels[0].Axle.WheelInertia,
            rear = wheels[2].Axle.WheelInertia;
        float difference = (wheels[0].SpinSpeed + wheels[1].SpinSpeed - wheels[2].SpinSpeed - wheels[3].SpinSpeed) / 2;
        float change = Bounded(ref given, difference / (0.5f / front + 0.5f / rear), limit) / 2;
        for (int i = 0; i < 4; i++)
            wheels[i].SpinSpeed += i < 2 ? -change / front : change / rear;
    }

    /// <summary>Adds to a sum of turning impulses but keeps the sum within its limit; returns what was really added.</summary>
    private static float Bounded(ref float sum, float change, float limit)
    {
        float before = sum;
        sum = Math.Clamp(sum + change, -limit, limit);
        return sum - before;
    }
}
