namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>Looking around by the controls on the screen.</summary>
    public static partial class UI
    {
        public static readonly Topic<Vector2> JOYSTICK_CAMERA_INPUT = new("uiJoystickCameraInput");
        public static readonly Topic LOOK_LEFT_RIGHT_BUTTON_CLICKED = new("lookLeftRightButtonClicked");
        public static readonly Topic<bool> FORCE_LOOK_LEFT_BUTTON_VISIBLE = new("forceLookLeftButtonVisible");
    }
}
