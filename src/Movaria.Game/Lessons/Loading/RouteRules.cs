using Movaria.Game.Rules;

namespace Movaria.Game.Lessons.Loading;

/// <summary>Lays the rules that depend on the lesson's way along it.</summary>
internal sealed class RouteRules : LessonFitting
{
    public override void Fit(SceneObject lesson, LessonRoute route) => RouteZones.Furnish(lesson.AddChild("Rules"), route.Lanes);
}
