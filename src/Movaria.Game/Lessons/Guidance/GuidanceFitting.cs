using Movaria.Game.City.Props;
using Movaria.Game.Lessons.Loading;
using Movaria.Game.Navigation;
using Movaria.Game.Navigation.Guidance;

namespace Movaria.Game.Lessons.Guidance;

/// <summary>What shows the player through a lesson.</summary>
internal sealed class GuidanceFitting : LessonFitting
{
    public override void Fit(SceneObject lesson, LessonRoute route)
    {
        // The opening shot is the player's car's alone, and the first metres are roomy.
        DynamicLoadrixManager.Instance.ClearParkedCars(route.Stops[0].Pose.ToWorld(Vector3.UnitZ * 6), 14);
        lesson.AddChild("Instructor").Add(new Instructor { Route = route });
        lesson.AddChild("RoadGuide").Add(new RoadGuide());
        lesson.AddChild("StartMark").Add(new StartMark()).Transform.Pose = route.Stops[0].Pose;
        lesson.AddChild("Goal").Add(new NavigationElement { Symbol = Symbol.FlagCheckered }).Transform.Pose = route.Stops[^1].Pose;
    }
}
