/*
 * Turns a mission and its computed route into scene objects below the lesson. Furnish goes through
 * the stops that have an event and gives each to AddEvent, which lets the layout of that kind fill
 * the point and then has FaultOf check the outcome. The start area, the cutscene and the closing
 * shot follow, and the fittings come last. An unknown or unusable event throws
 * InvalidDataException, which stops the building.
 */
using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Cutscenes;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Route;

namespace Movaria.Game.Lessons.Loading;

/// <summary>Makes the objects of a lesson: route points with their events, the start area, and all fittings.</summary>
public sealed class LessonBuilder
{
    private readonly IReadOnlyList<LessonFitting> _fittings = Feature.FindAll<LessonFitting>(typeof(LessonBuilder).Assembly);
    /// <summary>
    /// Keyed by the class name without "Layout". Two layouts of the same kind would make
    /// ToDictionary throw as soon as a builder is created.
    /// </summary>
    private readonly Dictionary<string, EventLayout> _layouts = Feature
        .FindAll<EventLayout>(typeof(LessonBuilder).Assembly)
        .ToDictionary(layout => layout.Kind);

    public void Furnish(SceneObject lesson, MissionConfiguration mission, LessonRoute route)
    {
        var path = lesson.AddChild("Route");
        // Carries the previous event along so that FaultOf can compare where the two end. Stops
        // without an event are skipped and don't reset it.
        RouteEvent? before = null;
        foreach (var stop in route.Stops.Where(stop => stop.Place.Event is not null))
            before = AddEvent(path, stop, route, before);

        var start = lesson.AddChild("Start");
        // The first stop is the start whether or not it has an event, so the pose comes from the
        // route itself.
        start.Transform.Pose = route.Stops[0].Pose;
        start.Add(EventLayout.Zone(width: 4, length: 8));
        start.Add(
            new RouteMissionStartArea
            {
                RoutePath = path.Add(new PathPointList { Route = route }),
                MissionTitle = mission.TitleKey,
                MissionText = mission.DescriptionKey,
            }
        );

        start.AddChild("Cutscene").Add(new MissionCutscene { Mission = mission });
        lesson.AddChild("ClosingShot").Add(new ClosingShot());

        // Fittings run last, when the route points and the start area are already there.
        foreach (var fitting in _fittings)
            fitting.Fit(lesson, route);
    }

    private RouteEvent AddEvent(SceneObject path, RouteStop stop, LessonRoute route, RouteEvent? before)
    {
        string kind = stop.Place.Event!;
        var layout = _layouts.GetValueOrDefault(kind) ?? throw new InvalidDataException($"{stop.Place}: there is no event \"{kind}\"");
        var point = path.AddChild(kind);
        point.Transform.Pose = stop.Pose;
        layout.Furnish(point, stop);

        var routeEvent = point.Get<RouteEvent>();
        // For example, an event whose stretch ends at 210 m is refused after one that ends at 215
        // m. For the first event there is nothing to compare, as a comparison with null is false.
        if (FaultOf(routeEvent, before, stop, route) is { } fault)
            throw new InvalidDataException($"{stop.Place}: the event \"{kind}\" {fault}");
        return routeEvent!;
    }

    /// <summary>What would make an event do nothing, or never end, without a word.</summary>
    private static string? FaultOf(RouteEvent? routeEvent, RouteEvent? before, RouteStop stop, LessonRoute route) =>
        routeEvent switch
        {
            null => $"adds no {nameof(RouteEvent)} to its point",
            { Stretch: var (from, _, to) } when from >= to || to <= 0 || from > route.Length =>
                $"can't be driven into, from {from:0} to {to:0} m of {route.Length:0} m",
            { IsAssignment: false } when stop.IsLast => "happens on the way, and can't end a lesson",
            { Stretch.To: var to } when to <= before?.Stretch.To => $"would be over before \"{before.Object.Name}\" is",
            _ => null,
        };
}
