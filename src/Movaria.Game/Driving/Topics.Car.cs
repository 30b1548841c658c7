/*
 * Declares the topics through which news of the player's car, its camera and its trailer is
 * published, so that sender and listener share just a static field and the type of its value.
 */
using Movaria.Game.Driving;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The player's car and the view of it.</summary>
    public static partial class Car
    {
        public static readonly Topic<CameraMode> CAMERA_CHANGED = new("carCameraChanged");
        public static readonly Topic<bool> INSIDE_CAR_STATE_CHANGED = new("carInsideCarStateChanged");
        public static readonly Topic ON_VEHICLE_CONTROLLER_SPAWNED_SP = new("OnVehicleControllerSpawnedSP");
        public static readonly Topic ON_LOCAL_VEHICLE_CONTROLLER_SPAWNED_MP = new("OnLocalVehicleControllerSpawnedMP");
        public static readonly Topic<int> UPDATE_DRIVE_MODE = new("UpdateDriveMode");
        public static readonly Topic CAR_IN_REVERSE = new("CarInReverse");
        public static readonly Topic EXTERIOR_ACTIVE = new("ExteriorActive");
        public static readonly Topic INTERIOR_ACTIVE = new("InteriorActive");
        /// <summary>
        /// Hands over a Transform, while the detach topic carries no value: a listener that needs
        /// it after the trailer is gone has to keep it from here.
        /// </summary>
        public static readonly Topic<Transform> TRAILER_ATTACHED = new("carTrailerAttached");
        public static readonly Topic TRAILER_DETACHED = new("carTrailerDetached");
        public static readonly Topic<bool> CAMERA_SWITCH_LOCK_CHANGED = new("carCameraSwitchLockChanged");
    }
}
