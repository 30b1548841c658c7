using Movaria.Game.City;
using Movaria.Game.States;
using Movaria.Roads.Network;
using Movaria.Traffic;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>
/// Has a car of the traffic wait at its object until it is let go, so that there is somebody ahead of the player
/// however empty the street is.
/// </summary>
public sealed class LeadCar : Component
{
    // Too far for its coming to be noticed, and near enough not to hold up the street for long.
    private const float Reach = 150,
        BrakingRoom = 25,
        RoomAhead = 10;

    private bool _isLetGo;

    public required Lane Lane { get; init; }

    /// <summary>None until the player is near.</summary>
    public Vehicle? Vehicle { get; private set; }

    public void LetGo()
    {
        _isLetGo = true;
        Vehicle?.IsHeld = false;
    }

    protected override void OnFixedStep()
    {
        var traffic = CityMap.Instance.Traffic;
        // The traffic drops what the player leaves far behind.
        if (_isLetGo || Vehicle is not null && traffic.Vehicles.Contains(Vehicle))
            return;
        if (Vector3.Distance(LevelManager.Instance.CarPosition, Transform.Position) > Reach)
            return;

        // Where a new one finds no room, whoever is in its way will do, be it the end of a queue further on.
        Vehicle = traffic.PullOut(traffic.Options.Types[0], new VehiclePose(Transform.Position, Transform.Forward))
            ?? traffic.Vehicles.Where(IsInTheWay).MinBy(Ahead);
        Vehicle?.IsHeld = true;
    }

    protected override void OnDisabled() => Vehicle?.IsHeld = false;

    private bool IsInTheWay(Vehicle vehicle) =>
        vehicle.Tram is null && vehicle.Lane == Lane && Ahead(vehicle) > -BrakingRoom && (Ahead(vehicle) < RoomAhead || vehicle.Speed < 1);

    private float Ahead(Vehicle vehicle) => Transform.ToLocal(vehicle.Pose.Position).Z;
}
