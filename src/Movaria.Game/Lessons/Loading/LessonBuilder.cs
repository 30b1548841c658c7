using Movaria.Game.Lessons.Catalogue;
using Movaria.Game.Lessons.Cutscenes;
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
        var points = path.Add(new PathPointList { PathPoints = [.. route.Stops.Select(stop => AddPoint(path, stop))] });

        var start = lesson.AddChild("Start");
        start.Transform.Pose = route.Stops[0].Pose;
        start.Add(EventLayout.Zone(width: 4, length: 8));
        start.Add(
            new RouteMissionStartArea
            {
                RoutePath = points,
                MissionTitle = mission.TitleKey,
                MissionText = mission.DescriptionKey,
            }
        );

        start.AddChild("Cutscene").Add(new MissionCutscene { Mission = mission });
        lesson.AddChild("ClosingShot").Add(new ClosingShot());

        foreach (var fitting in _fittings)
            fitting.Fit(lesson, route);
    }

    private PathPoint AddPoint(SceneObject path, RouteStop stop)
    {
        var point = path.AddChild(stop.Place.Event ?? stop.Place.On);
        point.Transform.Pose = stop.Pose;
        if (stop.Place.Event is { } kind)
            (_layouts.GetValueOrDefault(kind) ?? throw new InvalidDataException($"{stop.Place}: there is no event \"{kind}\"")).Furnish(point, stop);
        return point.Add(new PathPoint());
    }
}
