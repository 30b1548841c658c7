using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Cutscenes;
using Movaria.Game.Lessons.Events;
using Movaria.Game.Lessons.Route;

namespace Movaria.Game.Lessons.Loading;

/// <summary>Makes the objects of a lesson: route points with their events, the start area, and all fittings.</summary>
public sealed class LessonBuilder
{
    private readonly IReadOnlyList<LessonFitting> _fittings = Feature.FindAll<LessonFitting>(typeof(LessonBuilder).Assembly);
    private readonly Dictionary<string, EventLayout> _layouts = Feature
        .FindAll<EventLayout>(typeof(LessonBuilder).Assembly)
        .ToDictionary(layout => layout.Kind);

    public void Furnish(SceneObject lesson, MissionConfiguration mission, LessonRoute route)
    {
        var path = lesson.AddChild("Route");
        foreach (var stop in route.Stops.Where(stop => stop.Place.Event is not null))
            AddEvent(path, stop, route);

        var start = lesson.AddChild("Start");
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

        foreach (var fitting in _fittings)
            fitting.Fit(lesson, route);
    }

    private void AddEvent(SceneObject path, RouteStop stop, LessonRoute route)
    {
        string kind = stop.Place.Event!;
        var layout = _layouts.GetValueOrDefault(kind) ?? throw new InvalidDataException($"{stop.Place}: there is no event \"{kind}\"");
        var point = path.AddChild(kind);
        point.Transform.Pose = stop.Pose;
        layout.Furnish(point, stop);

        if (point.Get<RouteEvent>() is not { Stretch: var stretch })
            throw new InvalidDataException($"{stop.Place}: {layout.GetType().Name} adds no {nameof(RouteEvent)} to the point of \"{kind}\"");
        if (stretch.From >= stretch.To || stretch.To <= 0 || stretch.From > route.Length)
            throw new InvalidDataException(
                $"{stop.Place}: no car can drive into \"{kind}\", from {stretch.From:0} to {stretch.To:0} m of {route.Length:0} m"
            );
    }
}
