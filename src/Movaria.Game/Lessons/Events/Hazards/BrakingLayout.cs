using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>The rest of the place's block is where others may brake.</summary>
internal sealed class BrakingLayout : EventLayout
{
    public override void Furnish(SceneObject point, RouteStop stop)
    {
        float length = stop.Node.Lane.Length - stop.Node.Along - 20;
        AddArea(point, new RouteEventActiveArea(), Zone(width: 30, length: length + 8, ahead: length / 2));
        point.Add(new RouteEventTrafficVehicleBraking { RouteCollider = point.Add(Zone(width: 14, length: 6)), MustAlign = true });
    }
}
