using Movaria.Game.City.Rails;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Rails;

/// <summary>A train at the level crossing of the place's block.</summary>
internal sealed class RailwayLayout : EventLayout
{
    // Time to see the lamps and to stop gently from the limit.
    private const float WarningSeconds = 5;

    private const float BeforeRails = 8;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var lane = stop.Node.Lane;
        var railways = GameHost.Current.World.Find<Railways>();
        var crossing = railways?.Crossings.FirstOrDefault(crossing => crossing.Place.Road == lane.Road);
        if (crossing is null || lane.RailwayAt is not { } at || MathF.Abs(at - stop.Node.Along) > 10)
            throw new InvalidDataException($"{stop.Place}: the level crossing is at {lane.RailwayAt:0} m, if there is one");

        float ahead = at - stop.Node.Along,
            warning = WarningSeconds * lane.SpeedLimit;
        AddArea(point, new RouteEventForbiddenArea { PenaltyReason = "LEVEL_CROSSING" }, Zone(width: 24, length: 5, ahead: ahead));
        point.Add(
            new RouteEventRailwayCrossing
            {
                Stretch = stop.Stretch(warning + BeforeRails - ahead, ahead + 12),
                Railways = railways!,
                Crossing = crossing,
                MustAlign = true,
            }
        );
    }
}
