/*
 * Builds the camera rig of the player's car and hands it to a controller. Fit hangs the rig below
 * the car, adds the main camera, and calls one builder for each view: Chase, Seat, Mounted or
 * Standing. A builder puts a virtual camera and its extensions on the view's own child object and
 * returns the camera. The returned cameras are gathered in one array, which gets its lens
 * correction and then goes to the CamrigSystem inside the CameraController.
 */
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras.Views;

/// <summary>Gives the player's car its six views, measured from its design. Where cars are on show, the place has the cameras.</summary>
internal sealed class CarViews : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint, CarRole role)
    {
        if (role != CarRole.Player)
            return;

        var rig = car.AddChild("CameraRig");
        // CarLooks with its body shell has to be on the car before this runs. Interior, bonnet and
        // front follow the shell, while the chase and outside views refer to the car's own
        // transform.
        var body = car.GetRequired<CarLooks>().BodyShell.Transform;
        var size = blueprint.Design.Size;
        // It looks for the VehicleController among its parents, so the rig must already hang below
        // the car.
        rig.Add(new ImpulseCalculator());

        var eye = rig.AddChild("MainCamera");
        eye.Tag = Tag.MainCamera;
        var mainCamera = eye.Add(new Viewpoint { Priority = 1 });
        eye.Add(new CameraBrain());

        // The front view sits 2 cm behind the nose. With a clearance of 0.15 m and a height of 1.4
        // m it is 0.15 + 0.2 + 0.21 = 0.56 m up.
        VirtualCamera[] views =
        [
            Chase(rig.AddChild("Exterior"), car, blueprint, reach: 1),
            Chase(rig.AddChild("ExteriorFar"), car, blueprint, reach: 1.5f),
            Seat(rig.AddChild("Interior"), body, blueprint),
            Mounted(rig.AddChild("Bonnet"), body, blueprint.Anchors["camera.bonnet"], 54),
            Mounted(rig.AddChild("Front"), body, new Vector3(0, size.Clearance + 0.2f + 0.15f * size.Height, size.NoseZ - 0.02f), 58),
            Standing(rig.AddChild(CameraController.OUTSIDE_CAMERA), car, blueprint),
        ];
        // An extension works on the camera of its own object, so each view needs one. In a 4:3
        // window the widening is 1.6 × 3 / 4 = 1.2, which turns 56 degrees into about 65.
        foreach (var view in views)
            view.Object.Add(new NarrowWindowLens());
        rig.Add(new UICameraInputs());
        // The initializer runs before the outer Add, so the Curtain is on the rig before the
        // controller joins it.
        rig.Add(
            new CameraController
            {
                CamrigCam = new CamrigSystem(views),
                MainCamera = mainCamera,
                Curtain = rig.Add(new Curtain()),
            }
        );
    }

    private static VirtualCamera Chase(SceneObject view, SceneObject car, CarBlueprint blueprint, float reach)
    {
        var size = blueprint.Design.Size;
        // Shared by the ExteriorCamera and the framing below: the car's place in the picture is
        // worked out for the same StartFOV that the lens has at rest.
        var settings = new ExteriorCameraConfiguration();
        var camera = view.Add(new VirtualCamera { Follow = car.Transform, LookAt = car.Transform });
        view.Add(new ExteriorCamera { Settings = settings });
        // A trailer's X is taken off the tail, its Y is a height. A tail at -2.2 with a trailer of
        // X 6 gives -8.2, which also serves as the rear end, so the trailer counts in full towards
        // the overlook. Without one, RearEnd decides that alone.
        view.Add(
            new CamrigTrailerHandler
            {
                NoTrailer = Behind(size.TailZ, blueprint.Design.RearEnd, size.Height),
                Trailer = trailer => Behind(size.TailZ - trailer.X, size.TailZ - trailer.X, MathF.Max(size.Height, trailer.Y) + Framing.OverTrailer),
            }
        );
        view.Add(new ArrivalGlide());
        view.Add(
            new CamrigOffsetEffectsController
            {
                AccelerationOffset = new(0, -0.03f, -0.4f),
                BrakeOffset = new(0, 0.05f, 0.35f),
                ApplyTrailerOffset = true,
            }
        );
        view.Add(new CamrigCameraDecorator());
        view.Add(new CamrigCamerasRotationController { LerpTime = 0.13f });
        view.Add(new CamrigCameraZoomController());
        view.Add(
            new CamrigColliderCustom
            {
                // Behind a bus it is as high as the cornices, which stand out from the walls.
                CameraRadius = 0.2f * size.Height,
                Rise = 0.28f,
                SmoothingTime = 0,
                Damping = 1.6f,
            }
        );
        return camera;

        // At a height of 1.5 m, reach 1 puts the camera 1.75 + 3.225 = 4.98 m behind the tail and
        // 2.5 m up; reach 1.5 makes that 7.46 m and 3.56 m.
        Framing Behind(float tailZ, float rearEnd, float height) => Framing.Behind(size.NoseZ, tailZ, rearEnd, height, reach, settings.StartFOV);
    }

    /// <summary>
    /// The lift is nothing from 1.35 m of car height upwards and the full 35 mm from 1.15 m
    /// downwards; a car of 1.25 m gets 17.5 mm.
    /// </summary>
    private static VirtualCamera Seat(SceneObject view, Transform body, CarBlueprint blueprint)
    {
        // In the flattest cars the bonnet would leave only a stripe of road.
        float lift = 0.035f * Math.Clamp((1.35f - blueprint.Design.Size.Height) / 0.2f, 0, 1);
        var camera = view.Add(
            new VirtualCamera
            {
                Follow = body,
                FollowOffset = blueprint.Anchors["camera.driver"] + new Vector3(0.01f, lift, 0.025f),
                FieldOfView = blueprint.Design.Side.Cabin ? 61 : 64,
                Near = 0.08f,
            }
        );
        view.Add(new InteriorCameraTarget());
        view.Add(
            new CamrigOffsetEffectsController
            {
                AccelerationOffset = new(0, 0, -0.02f),
                BrakeOffset = new(0, -0.005f, 0.03f),
                EnableFOVModulation = true,
                EnableLookIntoTurn = true,
            }
        );
        view.Add(
            new CamrigRotateCameraInterior
            {
                YawAngleInterval = new(-80, 80),
                PitchAngleInterval = new(-25, 35),
                DefaultRotation = new(0, blueprint.Design.Side.Cabin ? 8 : 9),
            }
        );
        view.Add(new CamrigCameraDecorator());
        return camera;
    }

    /// <summary>Bolted to the body; its lens widens with speed.</summary>
    private static VirtualCamera Mounted(SceneObject view, Transform body, Vector3 place, float fieldOfView)
    {
        // With the bonnet's 54 degrees the lenses are 54, 57 and 68. Only this blender goes into
        // the array of views.
        var camera = view.Add(new CamrigSpeedCamBlender { Cameras = [At(0, 0), At(60, 3), At(200, 14)] });
        view.Add(new CamrigCameraDecorator());
        return camera;

        CamrigSpeedCamBlender.SpeedCamera At(float speed, float wider)
        {
            // The three lenses share body and place and differ only in field of view, so blending
            // between them doesn't move the camera.
            var lens = new VirtualCamera
            {
                Enabled = false,
                Follow = body,
                FollowOffset = place,
                FieldOfView = fieldOfView + wider,
                Near = 0.1f,
            };
            return new(view.AddChild($"At{speed}").Add(lens), speed);
        }
    }

    /// <summary>
    /// It has a target but no Follow. The lens opens with the car's length: 4.5 m gives 26 + 11.7 =
    /// 37.7 degrees, 12 m gives 57.2. It aims midway between nose and tail, at 60% of the height.
    /// </summary>
    private static VirtualCamera Standing(SceneObject view, SceneObject car, CarBlueprint blueprint)
    {
        var size = blueprint.Design.Size;
        var camera = view.Add(
            new VirtualCamera
            {
                LookAt = car.Transform,
                AimOffset = new Vector3(0, size.Height * 0.6f, (size.NoseZ + size.TailZ) / 2),
                FieldOfView = 26 + 2.6f * (size.NoseZ - size.TailZ),
            }
        );
        view.Add(new CamrigKeepPositionExtension());
        view.Add(new CamrigColliderCustom { MinimumDistanceFromTarget = 1, Rise = 0.28f });
        return camera;
    }
}
