/*
 * Runs a game host with its subsystems and checks how a body falls, comes to rest and is noticed
 * by a trigger zone. The constructor builds the scene, and the tests then advance time by hand
 * with the step calls. Event handlers write into one shared list, from which the tests read what
 * was reported and in which order.
 */
using Movaria.Engine.Playing;
using Movaria.Physics.Bodies;
using Movaria.Physics.Meshes;

namespace Movaria.Engine.Tests;

public sealed class BodyTests : IDisposable
{
    private readonly GameHost _game = new(services => services.AddSubsystems());
    private readonly List<string> _heard = [];
    private readonly SceneObject _box;

    public BodyTests()
    {
        // All four heights are zero, so the surface lies at y = 0.
        _game.World.Create("Ground").Add(new SolidMesh { Definition = StaticMeshDefinition.FromHeights(new float[2, 2], 200, new(-100, 0, -100)) });
        _box = _game.World.Create("Box", box =>
        {
            box.Layer = Layers.Vehicle;
            box.Transform.Position = new Vector3(0, 2, 0);
            box.Add(new Body { Definition = new() { Colliders = [new BoxCollider(Vector3.One), new SphereCollider(0.4f)] } });
        });
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_falling_body_moves_in_every_picture_and_names_what_it_hits()
    {
        _box.GetRequired<Body>().Collided += report => _heard.Add(report.OtherObject!.Name);
        _game.StepFor(0.1f);
        // A frame of 1/144 s, about 0.007 s, is shorter than a physics step, so the height can
        // only drop in all twenty if it is interpolated between steps.
        for (int frame = 0; frame < 20; frame++)
        {
            float before = _box.Transform.Position.Y;
            _game.Step(1 / 144f);
            Assert.True(_box.Transform.Position.Y < before);
        }

        _game.StepFor(2);
        // The box of size 1 rests with its centre 0.5 above the ground; the sphere of 0.4 stays
        // inside it.
        Assert.Equal(0.5f, _box.Transform.Position.Y, 0.02f);
        Assert.Equal("Ground", _heard[0]);
    }

    [Theory]
    [InlineData("zone off")]
    [InlineData("zone destroyed")]
    [InlineData("body off")]
    [InlineData("body destroyed")]
    [InlineData("body elsewhere")]
    public void A_zone_around_a_sleeping_body_has_one_entry_and_one_exit(string ending)
    {
        // The body has to be asleep before the zone appears, so that the entry cannot come from
        // movement.
        Assert.True(_game.StepUntil(() => !_box.GetRequired<Body>().Rigid.IsAwake, 10));
        var zone = _game.World.Create("Zone").Add(new TriggerZone { Shape = new BoxCollider(new Vector3(4)) });
        zone.Entered += visitor => _heard.Add($"in {visitor.Name}");
        zone.Exited += visitor => _heard.Add($"out {visitor.Name}");
        _game.Step(0.02f);
        Assert.Equal(["in Box"], _heard);

        switch (ending)
        {
            case "zone off":
                zone.Enabled = false;
                break;
            case "zone destroyed":
                zone.Object.Destroy();
                break;
            case "body off":
                _box.Active = false;
                break;
            case "body destroyed":
                _box.Destroy();
                break;
            default:
                _box.Transform.Position += new Vector3(20, 0, 0);
                break;
        }

        _game.StepFor(0.1f);
        // Comparing the whole list also rules out a second exit during the extra steps.
        Assert.Equal(["in Box", "out Box"], _heard);
    }
}
