using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Hazards;

/// <summary>The rest of the place's block is where the car ahead brakes.</summary>
internal sealed class BrakingLayout : EventLayout
{
    // In a short block the car ahead waits nearer, or there would be no room for it before the junction.
    private const float HeadStart = 42,
        RoomBeforeJunction = 22.5f;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var ahead = point.AddChild("Ahead");
        ahead.Transform.LocalPosition = Vector3.UnitZ * MathF.Min(HeadStart, stop.Node.Lane.Length - stop.Node.Along - RoomBeforeJunction);
        point.Add(
            new RouteEventTrafficVehicleBraking
            {
                Lead = ahead.Add(new LeadCar { Lane = stop.Node.Lane }),
                Stretch = stop.Stretch(before: 3, after: stop.Node.Lane.Length - stop.Node.Along - 16),
                MustAlign = true,
            }
        );
    }
}
