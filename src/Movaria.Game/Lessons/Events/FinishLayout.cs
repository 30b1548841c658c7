using Movaria.Game.Lessons.Loading;
using Movaria.Game.Navigation.Guidance;

namespace Movaria.Game.Lessons.Events;

/// <summary>A line to drive over. It counts on the whole width of the road.</summary>
internal sealed class FinishLayout : EventLayout
{
    public const string Name = "Finish";

    /// <summary>In m/s. On faster roads a line is seen too late.</summary>
    private const float TownSpeed = 15;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var (lane, road) = (stop.Node.Lane, stop.Node.Lane.Road!);
        point.AddChild("Line").Add(new GlowMark { Shape = GlowShapes.FinishLine(road.Kind.LaneWidth) });
        if (lane.SpeedLimit > TownSpeed)
        {
            float kerb = road.Kind.LaneWidth * (lane.Index + 0.5f) + road.Kind.Margin;
            point.AddChild("Gate").Add(new GlowMark { Shape = GlowShapes.FinishGate(kerb - road.KerbLeft - road.KerbRight, kerb) });
        }

        point.Add(new RouteEventPassthrough { Stretch = stop.Stretch(before: 0, after: 15) });
    }
}
