using Movaria.Physics.Queries;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Tests;

public sealed class WorldTests : IDisposable
{
    private static readonly ColliderShape UnitBox = new BoxCollider(Vector3.One);

    private readonly PhysicsWorld _world = new();

    public WorldTests() => TestTrack.AddPlain(_world, 100, 400, tile: 5);

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ASleepingBodyEntersATriggerThatIsSwitchedOnAndLeavesItWhenRemoved()
    {
        var box = AddBox(new Vector3(0, 0.5f, 0));
        var trigger = _world.Triggers.Add(new SphereCollider(2), Pose.Origin, LayerMask.All, enabled: false);
        string heard = "";
        trigger.Entered += _ => heard += "enter ";
        trigger.Stayed += _ => heard += "stay ";
        trigger.Exited += _ => heard += "exit";
        Step(150);
        Assert.False(box.IsAwake);

        trigger.Enabled = true;
        Step(2);
        _world.Remove(box);
        Step(3);
        Assert.Equal("enter stay exit", heard);
    }

    [Fact]
    public void LayersThatDoNotCollidePassThroughEachOther()
    {
        _world.Layers.SetCollides(0, 3, false);
        PhysicsBody ghost = AddBox(new Vector3(0, 3, 0), layer: 3),
            solid = AddBox(new Vector3(4, 3, 0));
        Step(100);

        Assert.True(ghost.Pose.Position.Y < -5);
        Assert.Equal(0.5f, solid.Pose.Position.Y, 0.02f);
    }

    [Fact]
    public void CastsTellSurfaceBodyAndTriggerApart()
    {
        TestTrack.AddBlock(_world, new Vector3(0, 0, 10), 4, 4, 0.5f, 0, Surface.Grass);
        var trigger = _world.Triggers.Add(UnitBox, Pose.At(new Vector3(0, 6, 12)), LayerMask.All);
        var box = AddBox(new Vector3(0, 3, 12), layer: 3);
        var (from, down) = (new Vector3(0, 10, 12), -Vector3.UnitY);

        _world.Queries.RayCast(from, down, 20, new CastFilter(LayerMask.All, IncludeTriggers: true), out var first);
        _world.Queries.RayCast(from, down, 20, CastFilter.Everything, out var solid);
        _world.Queries.SphereCast(from, 0.5f, down, 20, new CastFilter(LayerMask.All.Without(3)), out var ground);

        Assert.Same(trigger, first.Trigger);
        Assert.Same(box, solid.Body);
        Assert.Equal(Surface.Grass, (Surface)ground.Surface);
        Assert.Equal(9, ground.Distance, 0.01f);
    }

    [Fact]
    public void OverlapsFindWhatTouches()
    {
        PhysicsBody[] boxes = [.. Enumerable.Range(0, 4).Select(i => AddBox(new Vector3(i * 1.5f, 5, 0)))];
        var found = new List<PhysicsBody>();
        _world.Queries.Overlap(new BoxCollider(new Vector3(3.4f, 0.1f, 0.1f)), Pose.At(new Vector3(3, 5, 0)), CastFilter.Everything, found);

        Assert.Equal(boxes[1..], found);
        Assert.True(_world.Queries.OverlapsGround(UnitBox, Pose.At(new Vector3(2, 0.4f, 2)), LayerMask.All));
        Assert.False(_world.Queries.OverlapsGround(UnitBox, Pose.At(new Vector3(2, 0.6f, 2)), LayerMask.All));
    }

    [Fact]
    public void ImpulsesAddUpToTheChangeOfMomentum()
    {
        float impulse = 0;
        AddBox(new Vector3(0.3f, 4, 0.2f)).Collided += report => impulse += report.Impulse;
        Step(100);

        // It stands again, so the ground has given back all that gravity gave in two seconds.
        Assert.Equal(1, impulse / (10 * 9.81f * 2), 0.05f);
    }

    [Fact]
    public void ABoxSlidesOverTheSeamsOfAMeshWithoutABump()
    {
        var box = AddBox(new Vector3(1, 0.5f, 0), friction: 0.05f);
        Step(20);
        box.Velocity = new Vector3(3, 0, 20);
        for (int i = 0; i < 150; i++)
        {
            Step(1);
            Assert.InRange(box.Pose.Position.Y, 0.45f, 0.505f);
        }

        Assert.True(box.Pose.Position.Z > 20);
    }

    [Fact]
    public void AKinematicBodyArrivesWhereItIsSent()
    {
        var lift = AddBox(new Vector3(0, 5, 0), motion: BodyMotion.Kinematic);
        var target = Pose.At(new Vector3(0.1f, 5.2f, 0.3f), new Vector3(0, 12, 0));
        lift.MoveTo(target);
        Step(1);

        Assert.InRange(Vector3.Distance(lift.Pose.Position, target.Position), 0, 1e-4f);
        Assert.Equal(12, Degrees.FromRotation(lift.Rotation).Y, 0.1f);
    }

    [Fact]
    public void AForceActsForExactlyTheNextStep()
    {
        var box = AddBox(new Vector3(0, 50, 0));
        box.AddForce(new Vector3(100, 0, 0));
        Step(1);
        Assert.Equal(0.2f, box.Velocity.X, 1e-4f);
        Step(1);
        Assert.Equal(0.2f, box.Velocity.X, 1e-4f);
    }

    private PhysicsBody AddBox(Vector3 at, int layer = 0, BodyMotion motion = BodyMotion.Dynamic, float friction = 0.5f) =>
        _world.AddBody(
            new BodyDefinition
            {
                Colliders = [UnitBox],
                Pose = Pose.At(at),
                Mass = 10,
                Layer = layer,
                Motion = motion,
                Friction = friction,
            }
        );

    private void Step(int count)
    {
        for (int i = 0; i < count; i++)
            _world.Step();
    }
}
