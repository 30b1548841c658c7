using Movaria.Physics.Contacts;
using Movaria.Physics.Queries;
using Movaria.Physics.Triggers;
using Movaria.Physics.Vehicles.Wheels;

namespace Movaria.Physics.Tests;

public sealed class WorldTests : IDisposable
{
    private static readonly ColliderShape UnitBox = new BoxCollider(Vector3.One);

    private readonly PhysicsWorld _world = new();

    public WorldTests() => TestTrack.AddPlain(_world, 100, 400, tile: 5);

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ASleepingBodyEntersANewTriggerAndLeavesItWhenRemoved()
    {
        var box = AddBox(new Vector3(0, 0.5f, 0));
        Step(150);
        Assert.False(box.IsAwake);

        var heard = Listen(_world.Triggers.Add(new SphereCollider(2), Pose.Origin, LayerMask.All));
        Step(2);
        _world.Remove(box);
        Step(3);
        Assert.Equal(["enter", "stay", "exit"], heard);
    }

    [Fact]
    public void ABodyThatIsTakenOutIsMetByNothingAndComesBackAsANewOne()
    {
        var box = AddBox(new Vector3(0, 0.5f, 0));
        var heard = Listen(_world.Triggers.Add(new SphereCollider(2), Pose.Origin, LayerMask.All));
        Step(1);
        _world.TakeOut(box);
        Assert.False(_world.Queries.HasBodiesIn(new Vector3(-2), new Vector3(2), except: null!));

        _world.PutBack(box, Pose.At(new Vector3(0, 1.5f, 0)), BodyMotion.Dynamic);
        Step(1);
        Assert.Equal(["enter", "exit", "enter"], heard);
        Step(100);
        Assert.Equal((0.5f, 10), (MathF.Round(box.Pose.Position.Y, 1), MathF.Round(box.Mass)));
    }

    [Fact]
    public void AWallIsToldApartFromTheGroundThatIsTouchedMeanwhile()
    {
        TestTrack.AddBlock(_world, new Vector3(0, 0, 2), 4, 1, 3);
        var box = AddBox(new Vector3(0, 0.5f, 0), friction: 0.05f);
        var entered = new List<CollisionReport>();
        box.Collided += report => entered.AddRange(report.Phase == CollisionPhase.Enter ? [report] : []);
        Step(10);
        box.Velocity = new Vector3(0, 0, 5);
        Step(30);

        Assert.NotSame(entered[0].Mesh, entered.First(report => report.Normal.Z < -0.9f).Mesh);
    }

    [Fact]
    public void CastsTellSurfaceAndBodyApart()
    {
        TestTrack.AddBlock(_world, new Vector3(0, 0, 10), 4, 4, 0.5f, 0, Surface.Grass);
        var box = AddBox(new Vector3(0, 3, 12), layer: 3);
        var (from, down) = (new Vector3(0, 10, 12), -Vector3.UnitY);

        _world.Queries.RayCast(from, down, 20, new CastFilter(LayerMask.All), out var solid);
        _world.Queries.SphereCast(from, 0.5f, down, 20, new CastFilter(LayerMask.All.Without(3)), out var ground);

        Assert.Same(box, solid.Body);
        Assert.Equal(Surface.Grass, (Surface)ground.Surface);
        Assert.Equal(9, ground.Distance, 0.01f);
    }

    [Fact]
    public void OverlapsFindWhatTouches()
    {
        PhysicsBody[] boxes = [.. Enumerable.Range(0, 4).Select(i => AddBox(new Vector3(i * 1.5f, 5, 0)))];
        var found = new List<PhysicsBody>();
        _world.Queries.Overlap(new BoxCollider(new Vector3(3.4f, 0.1f, 0.1f)), Pose.At(new Vector3(3, 5, 0)), new CastFilter(LayerMask.All), found);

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

    private static List<string> Listen(TriggerVolume trigger)
    {
        var heard = new List<string>();
        trigger.Entered += _ => heard.Add("enter");
        trigger.Stayed += _ => heard.Add("stay");
        trigger.Exited += _ => heard.Add("exit");
        return heard;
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
