namespace Movaria.Game.Driving;

/// <summary>The views of the car, in the order in which the camera button steps through them; the last one is not among those.</summary>
public enum CameraMode
{
    Exterior,
    ExteriorFar,
    Interior,
    Bonnet,
    Front,
    StaticOutside,
    Garage,
}
