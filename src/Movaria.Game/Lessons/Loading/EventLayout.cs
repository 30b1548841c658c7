using Movaria.Game.Lessons.Events;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Lessons.Loading;

/// <summary>
/// Builds one kind of event at a place of a route. It is found by being there: a class <c>FinishLayout</c> is the
/// event "Finish" of a lesson's file.
/// </summary>
public abstract class EventLayout
{
    private const float ZoneHeight = 4;

    public string Kind => GetType().Name.Replace("Layout", "");

    /// <param name="point">Stands on the lane and faces its way.</param>
    public abstract void Furnish(SceneObject point, RouteStop stop);

    /// <summary>A box on the road around an object; its middle may lie to the right and ahead of it.</summary>
    public static TriggerZone Zone(float width, float length, float right = 0, float ahead = 0) =>
        new() { Shape = new BoxCollider(new Vector3(width, ZoneHeight, length)) { Offset = new Vector3(right, ZoneHeight / 4, ahead) } };

    public static void AddArea(SceneObject point, RouteEventForbiddenArea area, TriggerZone zone)
    {
        var home = point.AddChild("Forbidden");
        home.Add(zone);
        home.Add(area);
    }
}
