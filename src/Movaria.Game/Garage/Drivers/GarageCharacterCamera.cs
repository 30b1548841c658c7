using Movaria.Game.Cameras.Rig;
using Movaria.Game.Cameras.Turning;
using Movaria.Game.Characters.Catalogue;
using Movaria.Game.Garage.Showroom;
using Movaria.Game.Garage.Views;
using Movaria.Game.Looks.Customize;

namespace Movaria.Game.Garage.Drivers;

/// <summary>Looks at the driver instead of the car while the dressing room is open: whole, or at what is being chosen.</summary>
public sealed class GarageCharacterCamera : Component
{
    public const string WHOLE_BODY = "WholeBody";

    private const float BlendSeconds = 0.8f,
        GlideSeconds = 0.25f;

    private static readonly Dictionary<string, View> Views = new()
    {
        [WHOLE_BODY] = new(0.88f, 5.3f, 3),
        [nameof(OutfitCategory.Hair)] = new(1.5f, 1.7f, 2),
        [nameof(OutfitCategory.Top)] = new(1.18f, 2.7f, 3),
        [nameof(OutfitCategory.Bottom)] = new(0.55f, 3.2f, 5),
        [nameof(OutfitCategory.Shoes)] = new(0.14f, 1.9f, 20),
        [nameof(OutfitCategory.Glove)] = new(0.9f, 2.3f, 6),
        [nameof(OutfitCategory.Skin)] = new(1.42f, 1.9f, 2),
    };

    private readonly VirtualCamera _camera = new()
    {
        Priority = GarageCameraController.CAMERA_ACTIVE_PRIORITY + 1,
        BlendIn = BlendSeconds,
        BlendOut = BlendSeconds,
        FieldOfView = 32,
        Near = 0.08f,
        Enabled = false,
    };
    private readonly StandRotation _rotation = new();
    private readonly CamrigCameraZoomController _zoom = new(CameraStage.Body) { ZoomRange = new(0.6f, 1.2f) };
    private View _view = Views[WHOLE_BODY],
        _shown = Views[WHOLE_BODY];

    public required Transform Turntable { get; init; }

    private readonly record struct View(float Height, float Distance, float Pitch)
    {
        public static View Lerp(View from, View to, float share) =>
            new(float.Lerp(from.Height, to.Height, share), float.Lerp(from.Distance, to.Distance, share), float.Lerp(from.Pitch, to.Pitch, share));
    }

    internal static void Furnish(SceneObject camera, Transform turntable)
    {
        var view = new GarageCharacterCamera { Turntable = turntable };
        camera.Add(view._camera);
        camera.Add(view._rotation);
        camera.Add(view._zoom);
        camera.Add(view);
    }

    protected override void OnCreated()
    {
        (_camera.Follow, _camera.LookAt) = (Transform, Transform);
        Turntable.LocalAngles = new Vector3(0, Hall.BestCorner, 0);
        Listen(Topics.Customization.FOCUS_CHARACTER_ANCHOR_CAMERA, Focus);
        Listen(Topics.Customization.RESET_CHARACTER_ANCHOR_CAMERA, _ => Leave());
    }

    protected override void OnLateFrame()
    {
        // He turns, and the eye stays where the light is best.
        Turntable.LocalAngles = new Vector3(0, Hall.BestCorner - _rotation.Rotation.X, 0);
        if (!_camera.Enabled)
            return;

        _shown = View.Lerp(_shown, _view, Core.Lag.Share(Time.RealDelta, GlideSeconds));
        _camera.AimOffset = Vector3.UnitY * _shown.Height;
        var way = Degrees.ToRotation(new Vector3(-_shown.Pitch - _rotation.Rotation.Y, Hall.BestCorner, 0));
        _camera.FollowOffset = _camera.AimOffset + Vector3.Transform(Vector3.UnitZ * _shown.Distance, way);
        _camera.ScreenPosition = CarFraming.Customizing.Centre;
    }

    private void Focus(string anchorId)
    {
        _view = Views.GetValueOrDefault(anchorId, Views[WHOLE_BODY]);
        if (_camera.Enabled)
            return;
        (_shown, _camera.Enabled) = (_view, true);
    }

    private void Leave()
    {
        _camera.Enabled = false;
        _rotation.ResetToDefault();
        _zoom.Reset();
    }
}
