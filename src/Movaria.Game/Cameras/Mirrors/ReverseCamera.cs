namespace Movaria.Game.Cameras.Mirrors;

/// <summary>Looks at the ground behind the car, for the head unit. It is enabled in reverse gear.</summary>
public sealed class ReverseCamera : ManualCameraUpdate;
