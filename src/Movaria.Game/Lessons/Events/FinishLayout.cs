using Movaria.Game.Lessons.Loading;
using Movaria.Game.Navigation.Guidance;

namespace Movaria.Game.Lessons.Events;

/// <summary>A line to drive over. It counts on the whole width of the road.</summary>
internal sealed class FinishLayout : EventLayout
{
    public const string Name = "Finish";

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        point.AddChild("Line").Add(new GlowMark { Shape = GlowShapes.FinishLine(stop.Node.Lane.Road!.Kind.LaneWidth) });
        point.Add(new RouteEventPassthrough { Stretch = stop.Stretch(before: 0, after: 15) });
    }
}
