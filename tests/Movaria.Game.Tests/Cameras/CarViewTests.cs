using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Views;
using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.States;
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

    [Fact]
    public void AWallBehindPushesTheCameraOverTheRoofAndItReturnsOnceTheWallIsGone()
    {
        Host.StepFor(1);
        var free = EyeOnCar;
        float wallZ = _car.Design.Size.TailZ - 0.3f;
        var wall = Wall(wallZ);
        Host.Step(1 / 60f);
        Assert.InRange(EyeOnCar.Z, wallZ + 0.25f, wallZ + 0.5f);
        Assert.True(EyeOnCar.Y > _car.Design.Size.Height + 0.3f);

        wall.Destroy();
        Host.StepFor(0.2f);
        Assert.True(EyeOnCar.Z > wallZ);
        Host.StepFor(1.5f);
        Assert.Equal(0, Vector3.Distance(free, EyeOnCar), 0.02f);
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
