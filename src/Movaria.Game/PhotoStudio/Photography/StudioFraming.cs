/*
 * Builds the studio's camera and places it afresh for each car that spawns. Furnish adds the
 * components, with two virtual cameras, Low and High, as the ends of a blend. When the spawner
 * reports a car, Frame works out the distance from its size, places both ends, sets the blend by
 * height and focuses the lens.
 */
using Movaria.Cars.Design;
using Movaria.Game.Cameras;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Driving;
using Movaria.Game.Garage.Views;
using Movaria.Game.PhotoStudio.Cars;
using Movaria.Game.PhotoStudio.Sets;
using Movaria.Rendering;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>Puts the camera where a photographer would begin: low and far off with a long lens; the taller the car, the higher.</summary>
internal sealed class StudioFraming : Component
{
    private const float Around = 38,
        Lens = 23,
        Filled = 0.66f,
        PictureAspect = 16 / 9f;

    [Inject]
    private CameraData _data;

    public required PhotoStudioCarSpawner Spawner { get; init; }

    public required CamrigStateLerp Camera { get; init; }

    /// <summary>The studio's camera with all that moves it.</summary>
    public static StudioFraming Furnish(SceneObject camera, PhotoStudioCarSpawner spawner, StudioSet set)
    {
        camera.Add(new Viewpoint());
        camera.Add(new CameraBrain());
        camera.Add(new UICameraInputs());
        camera.Add(new ViewKeys());
        var between = camera.Add(new CamrigStateLerp { FromCamera = At("Low"), ToCamera = At("High") });
        camera.Add(new CamrigCameraZoomController(CameraStage.Body) { ZoomRange = new(0.45f, 1.35f) });
        // This and the next two share the Finalize stage and build on each other: StayOnSet limits
        // the position that the controller has turned, and Viewfinder has to copy the limited
        // state as the shot before it widens the view for the screen.
        camera.Add(new PhotoStudioCameraController());
        camera.Add(new StayOnSet { Low = set.Low, High = set.High });
        camera.Add(new Viewfinder());
        return camera.Add(new StudioFraming { Spawner = spawner, Camera = between });

        VirtualCamera At(string name) =>
            camera
                .AddChild(name)
                .Add(
                    new VirtualCamera
                    {
                        Enabled = false,
                        Follow = spawner.Object.Transform,
                        LookAt = spawner.Object.Transform,
                        FieldOfView = Lens,
                        Near = 0.08f,
                    }
                );
    }

    protected override void OnCreated()
    {
        _data.SetCamera(Object.GetRequired<Viewpoint>());
        // Frame reads the design from ActiveCar, so the spawner must have set that before it
        // raises the event.
        Spawner.CarSpawned += _ => Frame(Spawner.ActiveCar!.Design);
    }

    protected override void OnStarted()
    {
        _data.SetCameraMode(CameraMode.Garage);
        _data.UICanRotate = true;
    }

    private void Frame(CarDesign car)
    {
        var size = car.Size;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Around));
        // Seen from 38 degrees off the front, the car's length and width both add to its apparent
        // width. A car 4.5 long and 1.8 wide spans about 4.19; filling 0.66 of a 16:9 picture,
        // that needs a height of about 3.57. A tall, short car is governed by 1.7 times its height
        // instead.
        float seen = (size.NoseZ - car.RearEnd) * sin + size.Width * cos,
            height = MathF.Max(seen / Filled / PictureAspect, size.Height * 1.7f);
        // Half the picture's height over the tangent of half the lens angle: 3.57 gives a distance
        // of about 8.8.
        float distance = height / 2 / MathF.Tan(float.DegreesToRadians(Lens / 2));
        Camera.BlendTime = Easing.Smooth(1.2f, 3.4f, size.Height);
        Place(Camera.FromCamera, eye: 0.5f);
        Place(Camera.ToCamera, eye: size.Height * 0.75f);
        Camera.Jump();
        // On the headlamp, as one does.
        Object.GetRequired<PhotoStudioPostProcessingControls>().DepthOfFieldFocusDistance(distance - size.NoseZ * cos);

        void Place(VirtualCamera camera, float eye)
        {
            // The middle of the car's length, a little below half its height. RearEnd is a
            // position on the same axis as NoseZ, so the sum halved is the midpoint.
            var aim = new Vector3(0, size.Height * 0.47f, (size.NoseZ + car.RearEnd) / 2);
            camera.AimOffset = aim;
            // The eye height replaces the aim's height and is not added to it; the distance is
            // measured along the ground.
            camera.FollowOffset = aim with { Y = eye } + new Vector3(sin, 0, cos) * distance;
        }
    }
}
