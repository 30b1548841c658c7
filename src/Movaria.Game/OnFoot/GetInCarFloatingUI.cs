using Movaria.Game.Cameras;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.States;
using Movaria.Rendering;

namespace Movaria.Game.OnFoot;

/// <summary>A button that floats over the car of a player on foot. It fades in as he comes nearer.</summary>
public sealed class GetInCarFloatingUI : Component
{
    private const float MaxDisplayDistance = 20,
        OverTheRoof = 1.75f;

    [Inject]
    private CameraData _cameras;

    [Inject]
    private UiRoot _root;

    private readonly HudButton _getInButton = new(DrivingAction.GetInOrOut, Symbol.CarDoor);
    private readonly Element _canvas = new();

    public required FreeRideEnterExit EnterExit { get; init; }

    protected override void OnCreated()
    {
        _canvas.Add(_getInButton.Pin(Anchor.TopLeft));
        Object.Add(new Screen { Content = _canvas, Depth = ScreenDepth.Hud });
    }

    // When the cameras stand.
    protected override void OnLateFrame()
    {
        float distance = EnterExit.DistanceToCar;
        _canvas.Visible = EnterExit.IsOutside && distance < MaxDisplayDistance && Place();
        if (!_canvas.Visible)
            return;

        _canvas.Opacity = Easing.Smooth(MaxDisplayDistance, EnterExit.FreeRideEnterDistance, distance);
        bool isNear = distance <= EnterExit.FreeRideEnterDistance;
        _getInButton.Show(isNear ? Palette.Signal : null);
        // Among others it only lets the player in. Alone it also offers him the way back from afar, as the key does.
        _getInButton.Inert = !isNear && GameStateManager.Mode is { ID: GameStateID.Multiplayer };
    }

    /// <summary>False while the car is behind the camera.</summary>
    private bool Place()
    {
        if (_cameras.CurrentCamera.Alive is not { } camera || EnterExit.Car.Alive is not { } car)
            return false;

        var seen = Vector3.Transform(
            car.Transform.Position + Vector3.UnitY * OverTheRoof - camera.Transform.Position,
            Quaternion.Inverse(camera.Transform.Rotation)
        );
        if (seen.Z < 0.5f)
            return false;

        float scale = _root.Size.Height / 2 / MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2)) / seen.Z;
        _getInButton.ShiftX = _root.Size.Width / 2 + seen.X * scale - _getInButton.Bounds.Width / 2;
        _getInButton.ShiftY = _root.Size.Height / 2 - seen.Y * scale - _getInButton.Bounds.Height;
        return true;
    }
}
