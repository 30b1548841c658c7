using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Route;

/// <summary>A lesson's route in the world: the objects of its points stand below it, in driving order.</summary>
public sealed class PathPointList : Component
{
    public required LessonRoute Route { get; init; }

    public List<RouteEvent> Events => Object.GetAllInChildren<RouteEvent>(Include.Inactive);
}
