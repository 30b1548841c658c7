/*
 * Checks how a walking figure moves against solid shapes, and how keys and jumps drive him in a
 * session. The constructor lays a floor with its top at height 0 and puts the walker on it; the
 * tests then add obstacles through Box and Solid. Four of them push the capsule directly with
 * Walk, which moves it without stepping the game. The sprint and jump tests call EnterSession
 * instead, and there stepping the game does the moving. Place is the position that the checks
 * read.
 */
using Movaria.Game.Characters;
using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Multiplayer.Characters;
using Movaria.Game.OnFoot.Movement;
using Movaria.Game.Startup;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Tests.Characters;

public sealed class WalkingTests : IDisposable
{
    private const float Frame = 1 / 60f;

    private readonly GameHost _game = GameSetup.Create();
    private readonly CharacterCapsule _walker;

    public WalkingTests()
    {
        // The floor is 1 m thick and centred at -0.5, so its top is at 0 and Place.Y reads as
        // height above it. It reaches 30 m each way from the origin, which bounds how far a test
        // can walk.
        Box(new(0, -0.5f, 0), new(60, 1, 60));
        _walker = _game.World.Create("Walker").Add(new CharacterCapsule());
        _game.Step(0.02f);
        _walker.Teleport(Vector3.Zero);
    }

    private Vector3 Place => _walker.Transform.Position;

    [Theory]
    [InlineData(0, 4.5f)] // straight into the wall
    [InlineData(2, 4)] // along it
    [InlineData(-3, 3)]
    public void He_slides_along_walls_and_never_passes_one(float sideways, float forward)
    {
        // The near face of the wall is at z = 3 - 0.15 = 2.85, so stopping at 2.4 to 2.6 leaves
        // room for his own width. The wall ends at x = ±10; sliding at -3 m/s for 3 s reaches -9,
        // still in front of it.
        Box(new(0, 1, 3), new(20, 2, 0.3f));
        Walk(new(sideways, 0, forward), seconds: 3);

        Assert.InRange(Place.Z, 2.4f, 2.6f);
        Assert.InRange(Place.X, sideways * 3 - 0.3f, sideways * 3 + 0.3f);
        Assert.True(_walker.IsGrounded);
    }

    [Fact]
    public void He_steps_onto_a_kerb_and_down_again_but_not_onto_a_wall()
    {
        // The kerb is 0.15 m high and lies from z = 2 to 4. The first walk ends at z = 3, on top
        // of it, and the second at z = 5, behind it.
        Box(new(0, 0.075f, 3), new(20, 0.15f, 2));
        Walk(Vector3.UnitZ * 2, seconds: 1.5f);
        Assert.InRange(Place.Y, 0.14f, 0.16f);

        Walk(Vector3.UnitZ * 2, seconds: 1);
        Assert.InRange(Place.Y, -0.01f, 0.01f);
        Assert.True(_walker.IsGrounded);

        // This block is 0.6 m high and begins at z = 7. Unhindered he would get from 5 to 9, so
        // ending below 6.8 shows that he was held.
        Box(new(0, 0.3f, 8), new(20, 0.6f, 2));
        Walk(Vector3.UnitZ * 2, seconds: 2);
        Assert.InRange(Place.Z, 6, 6.8f);
    }

    [Fact]
    public void On_a_slope_his_feet_stay_on_the_ground_both_ways()
    {
        const float Rise = 0.25f;
        // A wedge that climbs from z = 2 to 10. Its corners are world coordinates, since Solid
        // places it at the origin.
        Solid(new ConvexCollider([new(-5, 0, 2), new(5, 0, 2), new(-5, 0, 10), new(5, 0, 10), new(-5, 8 * Rise, 10), new(5, 8 * Rise, 10)]));
        foreach (float speed in (float[])[2, -2])
        {
            for (float passed = 0; passed < 2; passed += Frame)
            {
                // Half a frame as duration gives exactly one move, so the height is checked after
                // each one. At z = 4 the slope is (4 - 2) * 0.25 = 0.5 m high. The second speed
                // starts where the first ended, and leads back to about z = 0.
                Walk(Vector3.UnitZ * speed, Frame / 2);
                Assert.InRange(Place.Y - MathF.Max(Place.Z - 2, 0) * Rise, -0.02f, 0.08f);
            }

            Assert.InRange(Place.Z, speed > 0 ? 3.5f : -0.5f, speed > 0 ? 4.1f : 0.5f);
        }
    }

    [Fact]
    public void Between_two_cars_he_stands_on_the_ground_and_gets_out_again()
    {
        // The inner sides are at x = ±0.3, which leaves a gap of 0.6 m, and the boxes begin 0.15 m
        // above the ground. Pushing sideways must neither lift him nor wedge him in.
        Box(new(0.95f, 0.8f, 0), new(1.3f, 1.3f, 4));
        Box(new(-0.95f, 0.8f, 0), new(1.3f, 1.3f, 4));
        Walk(new(1, 0, 0), seconds: 0.5f);
        Assert.InRange(Place.Y, -0.01f, 0.05f);
        Walk(new(0.5f, 0, 4), seconds: 2);

        Assert.InRange(Place.Z, 5, 9);
        Assert.True(_walker.IsGrounded);
    }

    [Fact]
    public void In_front_of_a_parked_car_he_stands_still()
    {
        Vector3[] hull =
        [
            .. new[] { -0.9f, 0.9f }.SelectMany(x =>
                new Vector3[]
                {
                    new(x, 0.25f, -2.2f),
                    new(x, 0.25f, 2.2f),
                    new(x, 0.8f, -2.3f),
                    new(x, 0.8f, 2.3f),
                    new(x * 0.7f, 1.5f, -1),
                    new(x * 0.7f, 1.5f, 0.6f),
                }
            ),
        ];
        Solid(new ConvexCollider(hull), new Vector3(0, 0, 5));
        // Six metres of walking would take him past the nose, which begins at z = 2.7, so he ends
        // up pressed against it.
        Walk(new(0.3f, 0, 4), seconds: 1.5f);
        var place = Place;
        for (int frame = 0; frame < 20; frame++)
        {
            // Distance is taken from the first resting place, not from the previous frame, so slow
            // creeping adds up and fails too. Unhindered, 20 moves would carry him 0.67 m.
            Walk(new(0, 0, 2), Frame / 2);
            Assert.InRange(Vector3.Distance(place, Place), 0, 0.03f);
        }
    }

    [Fact]
    public void In_a_session_he_sprints_while_the_key_is_held()
    {
        var keys = _game.Get<DrivingKeys>();
        EnterSession();
        keys.SetOnScreen(DrivingAction.Throttle, isDown: true);
        // Two seconds let him reach full speed before it is measured.
        _game.StepFor(2);
        Assert.Equal(4.5f, MetresInOneSecond(), 0.15f);

        keys.SetOnScreen(DrivingAction.Clutch, isDown: true);
        Assert.Equal(5.335f, MetresInOneSecond(), 0.15f);

        // Put elsewhere, he doesn't glide on.
        keys.SetOnScreen(DrivingAction.Throttle, isDown: false);
        _walker.Teleport(Vector3.Zero, Quaternion.Identity);
        Assert.Equal(0, MetresInOneSecond(), 0.15f);

        // Measures in a straight line, so it equals his speed only while he keeps his direction.
        float MetresInOneSecond()
        {
            var from = Place;
            _game.StepFor(1);
            return Vector3.Distance(from, Place);
        }
    }

    [Fact]
    public void He_jumps_from_the_ground_only_unless_he_is_thrown()
    {
        var controller = EnterSession();
        Assert.InRange(Highest(() => controller.Jump()), 1.2f, 1.7f);
        // The second jump comes 0.1 s after the first, in the air, and must add nothing: the
        // height stays that of a single jump. With ignoreGrounded the next line expects it to add
        // up.
        Assert.InRange(HighestFromTheAir(() => controller.Jump()), 1.2f, 1.7f);
        Assert.InRange(HighestFromTheAir(() => controller.Jump(ignoreGrounded: true, overrideImpulse: 4)), 2.5f, 3.5f);

        float HighestFromTheAir(Action jump)
        {
            controller.Jump();
            _game.StepFor(0.1f);
            return Highest(jump);
        }

        float Highest(Action jump)
        {
            jump();
            float highest = 0;
            _game.StepUntil(
                () =>
                {
                    // The condition returns false throughout, so it only samples the height and
                    // the full two seconds pass. That leaves time to land, and the next jump
                    // starts from the ground.
                    highest = MathF.Max(highest, Place.Y);
                    return false;
                },
                atMost: 2
            );
            Assert.True(_walker.IsGrounded);
            return highest;
        }
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Puts the figure and the controller on the object that already has the capsule. The stick
    /// reads the game's DrivingKeys, so keys set by a test reach the walker.
    /// </summary>
    private NetworkCharacterController EnterSession()
    {
        var walker = _walker.Object;
        walker.Add(new WalkerFigure { Builder = walker.Add(new CharacterBuilder()) });
        return walker.Add(new NetworkCharacterController(new NetworkCharacter(), new WalkStick(_game.Get<DrivingKeys>(), new Joystick())));
    }

    private void Box(Vector3 middle, Vector3 size) => Solid(new BoxCollider(size), middle);

    private void Solid(ColliderShape shape, Vector3 place = default)
    {
        _game.World.Create("Solid", solid =>
        {
            solid.Transform.Position = place;
            solid.Add(
                new Body
                {
                    Definition = new BodyDefinition { Colliders = [shape], Motion = BodyMotion.Static },
                }
            );
        });
        _game.Step(0.02f);
    }

    private void Walk(Vector3 speed, float seconds)
    {
        // Move takes a distance, not a speed: at 2 m/s one call goes 0.033 m forward and 0.005 m
        // down. The small downward part keeps him on the ground, as no gravity acts here.
        for (float passed = 0; passed < seconds; passed += Frame)
            _walker.Move((speed - Vector3.UnitY * 0.3f) * Frame);
    }
}
