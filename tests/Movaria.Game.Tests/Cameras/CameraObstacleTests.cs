using Movaria.Game.Cameras.Rig;
using Movaria.Game.City;
using Movaria.Game.Startup;
using Movaria.Physics.Bodies;
using static Movaria.Game.Cameras.Rig.CamrigColliderCustom;

namespace Movaria.Game.Tests.Cameras;

/// <summary>A camera that looks from 10 m behind and 2 m above at a point 1 m over the ground.</summary>
public sealed class CameraObstacleTests : IDisposable
{
    private const float Frame = 0.02f;

    private static readonly Vector3 Target = Vector3.UnitY,
        Place = new(0, 3, -10);

    private readonly GameHost _game = GameSetup.Create();
    private readonly SceneObject _view;

    public CameraObstacleTests()
    {
        var target = _game.World.Create("Target", at: Pose.At(Target)).Transform;
        _view = _game.World.Create("View", at: Pose.At(Place));
        _view.Add(new VirtualCamera { LookAt = target });
        var eye = _game.World.Create("Eye");
        eye.Add(new Viewpoint());
        eye.Add(new CameraBrain());
    }

    private Vector3 Seen => _view.GetRequired<VirtualCamera>().State.Position;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void AnObstacleIsPassedInFrontOrRoundItWithTheTargetInThePicture()
    {
        Block(new Vector3(3, 10, 0.4f), new Vector3(0, 2, -5), yaw: 45);
        List<float> distances = [];
        foreach (var strategy in Enum.GetValues<ResolutionStrategy>())
        {
            var avoider = Look(new CamrigColliderCustom { Strategy = strategy });
            Assert.False(avoider.IsTargetObscured);
            Assert.Equal(0.8f, avoider.ShotQuality, 1e-5f);
            if (strategy == ResolutionStrategy.PreserveCameraHeight)
                Assert.Equal(Place.Y, Seen.Y, 0.05f);
            distances.Add(Vector3.Distance(Seen, Target));
        }

        float wanted = Vector3.Distance(Place, Target);
        Assert.InRange(distances[0], 3, 5);
        Assert.InRange(distances[1], distances[0] + 2, wanted);
        Assert.Equal(wanted, distances[2], 0.05f);
    }

    [Fact]
    public void WhatPassesQuicklyIsTransparentOrHasTheTagIsNoObstacle()
    {
        var wall = Block(new Vector3(6, 10, 0.4f), new Vector3(0, 2, -5));
        wall.Tag = Tag.IgnoreRules;
        Assert.Equal(0, Look(new CamrigColliderCustom { IgnoreTag = Tag.IgnoreRules }).Displacement);
        Assert.Equal(0, Look(new CamrigColliderCustom { TransparentLayers = Layers.Default }).Displacement);
        var still = Look(new CamrigColliderCustom { AvoidObstacles = false });
        Assert.Equal((0, true, 0.2f), (still.Displacement, still.IsTargetObscured, still.ShotQuality));

        var patient = Look(new CamrigColliderCustom { MinimumOcclusionTime = 0.5f });
        Update(0.3f);
        Assert.Equal(0, patient.Displacement);
        Update(0.3f);
        Assert.InRange(patient.Displacement, 4, 7);
        Assert.Equal(0.5f, patient.GetMaxDampTime());
    }

    [Fact]
    public void TheCameraCutsOutWhatIsTransparentAndKeepsOffItsTarget()
    {
        // Round the camera itself.
        Block(new Vector3(4, 4, 4), Place);
        Look(new CamrigColliderCustom { TransparentLayers = Layers.Default });
        Update(0.5f);
        Assert.Equal(Place, Seen);
        Assert.InRange(_view.GetRequired<VirtualCamera>().State.Near, 4, 6);

        _view.Transform.Position = Target - Vector3.UnitZ * 0.05f;
        Look(new CamrigColliderCustom { CollideAgainst = Layers.Roads, MinimumDistanceFromTarget = 1 });
        Assert.Equal(1, Vector3.Distance(Seen, Target), 0.01f);
    }

    [Fact]
    public void WhatMayDissolveDoesSoWholeForAsLongAsItIsInTheWay()
    {
        var tram = _game.World.Create("Tram");
        var looks = tram.Add(new Looks());
        SceneObject car = Block(new Vector3(2, 3, 2), new Vector3(0, 1.5f, -5), layer: Layers.TrafficVehicle),
            next = Block(new Vector3(2, 3, 2), new Vector3(0, 1.5f, -3), layer: Layers.TrafficVehicle);
        car.SetParent(tram);
        next.SetParent(tram);
        Look(new CamrigColliderCustom());
        Update(0.5f);
        Assert.Equal(Place, Seen);
        var camera = _view.GetRequired<VirtualCamera>();
        Assert.Equal((0, camera.Near), (looks.Left, camera.State.Near));

        Move(car, 4);
        Assert.Equal(0, looks.Left);
        Move(next, 4);
        Assert.Equal(1, looks.Left);
        Move(car, 1.4f);
        Assert.Equal(1, looks.Left);
        Move(car, 0);
        Assert.Equal(0, looks.Left);
        // Beside the way it doesn't flicker.
        Move(car, 1.4f);
        Assert.Equal(0, looks.Left);
        _view.Active = false;
        Update(Frame);
        Assert.Equal(1, looks.Left);

        void Move(SceneObject part, float aside)
        {
            part.GetRequired<Body>().Rigid.Teleport(Pose.At(part.Transform.Position with { X = aside }));
            Update(0.5f);
        }
    }

    [Fact]
    public void WhatHasNoBodyDissolvesWhileTheCameraLooksThroughIt()
    {
        var ghost = _game.World.Create("Ghost", at: Pose.At(Vector3.UnitZ * -5, new Vector3(0, 90, 0))).Add(new Ghost());
        _game.Get<CameraRig>().Sight.Bodiless.Add(ghost);
        Look(new CamrigColliderCustom());
        foreach (var (x, z, left) in (ValueTuple<float, float, float>[])[(0, -5, 0), (2, -5, 0), (2.6f, -5, 1), (0, -13, 1), (0, 3, 1), (0, -10, 0)])
        {
            ghost.Transform.Position = new Vector3(x, 0, z);
            Update(0.5f);
            Assert.Equal((x, z, left), (x, z, ghost.Left));
        }
    }

    [Fact]
    public void AlongAWallTheCameraGlidesWithoutJumps()
    {
        Block(new Vector3(40, 10, 0.4f), new Vector3(0, 2, -5));
        var avoider = Look(new CamrigColliderCustom { Damping = 0, SmoothingTime = 0 });
        var last = Seen;
        for (int degrees = 1; degrees <= 70; degrees++)
        {
            _view.Transform.Position = Vector3.Transform(Place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees)));
            Update(Frame);
            Assert.InRange(Vector3.Distance(Seen, last), 0, 0.4f);
            Assert.False(avoider.IsTargetObscured);
            last = Seen;
        }
    }

    /// <summary>4 m long, and as high as the camera.</summary>
    private sealed class Ghost : Looks, IBodiless
    {
        public (Vector3 Low, Vector3 High)? Box => (new Vector3(-1, 0, -2), new Vector3(1, 3, 2));
    }

    private class Looks : Component, IDissolves
    {
        public float Left { get; private set; } = 1;

        public void Dissolve(float left, Vector3 eye) => Left = left;
    }

    /// <summary>Alone on the camera.</summary>
    private CamrigColliderCustom Look(CamrigColliderCustom avoider)
    {
        foreach (var other in _view.GetAllInChildren<CamrigColliderCustom>())
            other.Enabled = false;
        _view.Add(avoider);
        Update(Frame);
        return avoider;
    }

    private void Update(float seconds)
    {
        for (float time = 0; time < seconds - Frame / 2; time += Frame)
            _game.Step(Frame);
    }

    private SceneObject Block(Vector3 size, Vector3 centre, float yaw = 0, Layers layer = Layers.Default)
    {
        var block = _game.World.Create("Block", at: Pose.At(centre, new Vector3(0, yaw, 0)));
        block.Layer = layer;
        block.Add(
            new Body
            {
                Definition = new BodyDefinition { Colliders = [new BoxCollider(size)], Motion = BodyMotion.Static },
            }
        );
        return block;
    }
}
