using Movaria.Game.Cameras;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The view of the player's car.</summary>
    public static partial class Car
    {
        public static readonly Topic<CameraMode> CAMERA_CHANGED = new("carCameraChanged");
    }
}
