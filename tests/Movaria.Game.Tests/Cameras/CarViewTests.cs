using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Physics.Bodies;
using Movaria.Physics.Meshes;
using Movaria.Plays.Driving;

namespace Movaria.Game.Tests.Cameras;

public sealed class CarViewTests : IDisposable, IDrivingInput
{
    private readonly StartedGame _game = new(new ProvingGround());
    private readonly VehicleController _car;
    private readonly CameraController _cameras;
    private float _steering;

    public CarViewTests()
    {
        _car = LevelManager.Instance.PlayerCar!;
        _cameras = _car.Object.GetInChildren<CameraController>()!;
        _car.InputSource = this;
        Host.StepFor(ArrivalGlide.Seconds);
    }

    private GameHost Host => _game.Host;

    private Transform Eye => _cameras.MainCamera.Transform;

    private Vector3 EyeOnCar => _car.Transform.ToLocal(Eye.Position);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TheButtonGoesRoundSixViewsAndNoPictureButTheInsideOneIsTakenInTheCabin()
    {
        var announced = new List<CameraMode>();
        Host.Get<Messenger>().Subscribe(Topics.Car.CAMERA_CHANGED, announced.Add);
        for (int press = 0; press < 6; press++)
        {
            _cameras.CycleGameplayCamera();
            for (int frame = 0; frame < 40; frame++)
            {
                Host.Step(1 / 60f);
                Assert.Equal(_cameras.IsInteriorCamera, Vector3.Distance(EyeOnCar, _car.Get<CarLooks>()!.Anchors["camera.driver"]) < 0.6f);
            }
        }

        Assert.Equal([1, 2, 3, 4, 5, 0], announced.Select(mode => (int)mode));
    }

    [Fact]
    public void ABendLooksTheSameAtAnyPictureRateAndUnevenFramesDoNotShakeIt()
    {
        var even = Corner(_ => 1 / 60f);
        Assert.True(even.Place.X > 0.3f, "the camera swings after the car");
        foreach (var other in new[] { Corner(_ => 1 / 30f), Corner(_ => 1 / 144f), Corner(frame => frame % 3 == 0 ? 1 / 25f : 1 / 144f) })
        {
            Assert.Equal(0, Vector3.Distance(even.Place, other.Place), 0.03f);
            Assert.InRange(other.WorstJump, 0, 0.004f);
        }

        (Vector3 Place, float WorstJump) Corner(Func<int, float> frameLength)
        {
            _steering = 0.4f;
            _car.Teleport(Pose.At(new Vector3(100, 0, 500)), speed: 18);
            var (time, worstJump) = (0f, 0f);
            for (int frame = 0; time < 4; time += frameLength(frame++))
            {
                var before = EyeOnCar;
                Host.Step(frameLength(frame));
                worstJump = time > 3 ? MathF.Max(worstJump, Vector3.Distance(before, EyeOnCar) - 0.1f * frameLength(frame)) : 0;
            }

            return (EyeOnCar, worstJump);
        }
    }

    [Theory]
    [InlineData("a free road")]
    [InlineData("a wall behind")]
    [InlineData("a corner behind")]
    [InlineData("a wall with an awning behind")]
    [InlineData("an awning above the view")]
    [InlineData("a car behind")]
    [InlineData("a bus behind")]
    [InlineData("a tree behind")]
    [InlineData("a shelter behind")]
    public void TheDriverSeesCarAndRoadAndDrivesOffSmoothly(string where)
    {
        float tail = _car.Design.Size.TailZ;
        switch (where)
        {
            case "a wall behind":
                Block(Layers.Default, new(20, 12, 1), new(0, 6, tail - 0.8f));
                break;
            case "a corner behind":
                Block(Layers.Default, new(20, 12, 1), new(0, 6, tail - 0.8f));
                Block(Layers.Default, new(1, 12, 20), new(1.7f, 6, tail));
                break;
            case "a wall with an awning behind":
                Block(Layers.Default, new(20, 12, 1), new(0, 6, tail - 0.8f));
                Block(Layers.Default, new(20, 0.1f, 1.3f), new(0, 2.6f, tail + 0.35f));
                break;
            case "an awning above the view":
                Block(Layers.Props, new(20, 0.1f, 1.3f), EyeOnCar + new Vector3(0, 0.6f, 0.4f));
                break;
            case "a car behind":
                Block(Layers.TrafficVehicle, new(1.8f, 1.45f, 4.4f), new(0, 0.725f, tail - 4.7f));
                break;
            case "a bus behind":
                Block(Layers.TrafficVehicle, new(2.5f, 3.1f, 12), new(0, 1.55f, tail - 7.5f));
                break;
            case "a tree behind":
                Block(Layers.Props, new(0.4f, 4, 0.4f), new(0, 2, tail - 3));
                break;
            case "a shelter behind":
                Block(Layers.Props, new(4, 2.5f, 1.5f), new(0, 1.25f, tail - 4));
                break;
        }

        _car.Teleport(_car.Transform.Pose, speed: 4);
        Host.StepFor(0.1f);
        Assert.True(IsInPicture(new(0, _car.Design.Size.Height, 0.5f)), "the car");
        Assert.True(IsInPicture(new(0, 0, 40)), "the road ahead");
        // What is in between is cut out, but not the car.
        bool isHidden = where is "an awning above the view" or "a bus behind" or "a tree behind" or "a shelter behind";
        Assert.InRange(_cameras.MainCamera.Near, isHidden ? 2 : 0, isHidden ? 4.5f : 0.5f);
        Assert.InRange(Roughness(seconds: 4), 0, 0.03f);
    }

    [Fact]
    public void InReverseTheViewSwingsRoundOverTheStreetAndBack()
    {
        foreach (int gear in (int[])[-1, 1])
        {
            _car.Transmission.ShiftInto(gear, instant: true);
            for (int frame = 0; frame < 120; frame++)
            {
                Host.Step(1 / 60f);
                Assert.True(EyeOnCar.X < 0.5f, $"{EyeOnCar} in gear {gear}");
            }
            Assert.Equal(-gear, MathF.Sign(EyeOnCar.Z));
        }
    }

    [Fact]
    public void BeforeAWallTheViewSwingsRoundInReverseWithoutGoingThroughIt()
    {
        float wall = _car.Design.Size.NoseZ + 1.5f;
        Block(Layers.Default, new(20, 12, 8), new(0, 6, wall + 4));
        _car.Transmission.ShiftInto(-1, instant: true);
        for (int frame = 0; frame < 120; frame++)
        {
            Host.Step(1 / 60f);
            Assert.True(EyeOnCar.Z < wall, $"{EyeOnCar} after {frame} frames");
        }
        Assert.True(EyeOnCar.Z > 0);
    }

    [Fact]
    public void BesideAWallTheViewTurnsBackAsSmoothlyAsOnAFreeRoad()
    {
        float free = LookBack();
        Block(Layers.Default, new(1, 12, 9), new(2, 6, 0));
        Block(Layers.Default, new(1, 12, 9), new(-2, 6, 0));
        Assert.InRange(LookBack(), 0, free * 1.2f);

        float LookBack()
        {
            _car.Teleport(_car.Transform.Pose);
            Host.StepFor(1);
            var view = _cameras.CamrigCam.Current.Get<CamrigRotateCameraBase>()!;
            view.TargetRotation = new(180, 0);
            float worst = Roughness(seconds: 2);
            view.ResetToDefault();
            return worst;
        }
    }

    [Fact]
    public void ACrashKnocksTheViewAndThenItIsStill()
    {
        _cameras.SetCameraState(CameraMode.Bonnet);
        Wall(8);
        _car.Teleport(_car.Transform.Pose, speed: 8);
        float worst = 0,
            last = 0;
        for (int frame = 0; frame < 180; frame++)
        {
            Host.Step(1 / 60f);
            worst = MathF.Max(worst, last = float.RadiansToDegrees(Vector3.Distance(Eye.Forward, _car.Transform.Forward)));
        }

        Assert.InRange(worst, 1, 4);
        Assert.Equal(0, last, 0.01f);
    }

    [Fact]
    public void TheRoadsideCameraStandsUntilTheCarIsTwentyMetresAway()
    {
        _cameras.SetCameraState(CameraMode.StaticOutside);
        _car.Teleport(_car.Transform.Pose, speed: 15);
        Host.Step(0.02f);
        var place = Eye.Position;
        Host.StepFor(1.5f);
        Assert.Equal(0, Vector3.Distance(place, Eye.Position), 0.01f);
        Host.StepFor(1.5f);
        Assert.True(Vector3.Distance(place, Eye.Position) > 20);
    }

    float IDrivingInput.Steering() => _steering;

    float IDrivingInput.Throttle() => 0;

    float IDrivingInput.Brakes() => 0;

    float IDrivingInput.Handbrake() => 0;

    /// <summary>The most by which the camera's way changes from one frame to the next, in metres.</summary>
    private float Roughness(float seconds)
    {
        var (last, way, worst) = (EyeOnCar, Vector3.Zero, 0f);
        for (int frame = 0; frame < seconds * 60; frame++)
        {
            Host.Step(1 / 60f);
            var now = EyeOnCar;
            if (frame > 0)
                worst = MathF.Max(worst, Vector3.Distance(now - last, way));
            (last, way) = (now, now - last);
        }

        return worst;
    }

    /// <param name="place">On the car.</param>
    private bool IsInPicture(Vector3 place)
    {
        var seen = Eye.ToLocal(_car.Transform.ToWorld(place));
        float half = MathF.Tan(float.DegreesToRadians(_cameras.MainCamera.FieldOfView / 2)) * seen.Z;
        return seen.Z > _cameras.MainCamera.Near && MathF.Abs(seen.Y) < half && MathF.Abs(seen.X) < half;
    }

    /// <param name="centre">On the car.</param>
    private void Block(Layers layer, Vector3 size, Vector3 centre)
    {
        var block = Host.World.Create("Block", home => home.Layer = layer, new Pose(_car.Transform.ToWorld(centre), _car.Transform.Rotation));
        block.Add(
            new Body
            {
                Definition = new BodyDefinition { Colliders = [new BoxCollider(size)], Motion = BodyMotion.Static },
            }
        );
    }

    /// <summary>Across the car's way, so far ahead of it.</summary>
    private SceneObject Wall(float z)
    {
        Vector3[] corners = [new(-9, -1, z), new(-9, 9, z), new(9, 9, z), new(9, -1, z)];
        var faces = new StaticMeshDefinition
        {
            Vertices = [.. corners.Select(_car.Transform.ToWorld)],
            Indices = z > 0 ? [0, 1, 2, 0, 2, 3] : [0, 2, 1, 0, 3, 2],
        };
        return Host.World.Create("Wall").Add(new SolidMesh { Definition = faces }).Object;
    }
}
