using Movaria.Physics;
using Movaria.Physics.Queries;
using Movaria.Physics.Vehicles;

namespace Movaria.Engine.Bodies;

/// <summary>
/// The one physical world of the game. It steps after each <c>OnFixedStep</c>; collisions and zones are told before
/// the next one.
/// </summary>
public sealed class PhysicsModule : FrameModule, IDisposable
{
    public PhysicsModule(Clock time)
    {
        World = new PhysicsWorld(time.FixedStep);
        Vehicles = new VehicleSystem(World);
    }

    /// <summary>For what has no component of its own. Give such a body its scene object as <c>Owner</c>.</summary>
    public PhysicsWorld World { get; }

    public VehicleSystem Vehicles { get; }

    internal List<Body> Movers { get; } = new(512);

    internal List<TriggerZone> MovingZones { get; } = [];

    /// <summary>The first solid thing on a line; the direction has length 1.</summary>
    public bool RayCast(Vector3 from, Vector3 direction, float distance, Layers layers, out CastHit hit) =>
        World.Queries.RayCast(from, direction, distance, new CastFilter(layers.Mask), out hit);

    public bool SphereCast(Vector3 from, float radius, Vector3 direction, float distance, Layers layers, out CastHit hit) =>
        World.Queries.SphereCast(from, radius, direction, distance, new CastFilter(layers.Mask), out hit);

    public void Dispose() => World.Dispose();

    protected internal override void BeforeFixedSteps() => ShowBodies(1);

    protected internal override void FixedStep(float seconds)
    {
        // Takes over what OnFixedStep has moved.
        ShowBodies(1);
        foreach (var zone in MovingZones)
            zone.Follow();
        World.Step();
        ShowBodies(1);
    }

    protected internal override void Interpolate(float fraction) => ShowBodies(fraction);

    private void ShowBodies(float fraction)
    {
        foreach (var body in Movers)
            body.Show(fraction);
    }
}
