using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events;

/// <summary>A line to drive over.</summary>
internal sealed class FinishLayout : EventLayout
{
    public override void Furnish(SceneObject point, RouteStop stop) =>
        point.Add(new RouteEventPassthrough { RouteCollider = point.Add(Zone(width: 24, length: 4, ahead: 1)) });
}
