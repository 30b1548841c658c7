using Movaria.Game.City.Herds;
using Movaria.Game.Lessons.Loading;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Lessons.Events.Animals;

/// <summary>The herd beside the place's block crosses the road.</summary>
internal sealed class AnimalsLayout : EventLayout
{
    // Time to see them set off and to stop gently from the limit.
    private const float WarningSeconds = 8;

    /// <summary>Metres over which the road before the herd may wind and climb.</summary>
    private const float Bends = 160,
        Slopes = 50;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var lane = stop.Node.Lane;
        var herd = GameHost.Current.World.Find<Herds>()?.All.FirstOrDefault(herd => herd.Pasture.Road.Section == lane.Road);
        float? at = herd is null ? null : lane.Curve.Project(herd.Pasture.Crossing).Along;
        if (at is not { } crossing || MathF.Abs(crossing - stop.Node.Along) > 10)
            throw new InvalidDataException($"{stop.Place}: the herd crosses at {at:0} m, if there is one");

        float ahead = crossing - stop.Node.Along,
            warning = WarningSeconds * lane.SpeedLimit;
        AddArea(point, new RouteEventForbiddenArea { PenaltyReason = "ANIMALS_ON_ROAD" }, Zone(width: 24, length: 8, ahead: ahead));
        // Who has entered it is inside already when the event begins.
        AddArea(point, new RouteEventActiveArea(), Approach(warning + 50, ahead + 5 - warning / 2));
        point.Add(new RouteEventAnimalsCrossing { RouteCollider = point.Add(Approach(warning, ahead - 10 - warning / 2)), Herd = herd! });
    }

    private static TriggerZone Approach(float length, float ahead) =>
        new() { Shape = new BoxCollider(new Vector3(Bends, Slopes, length)) { Offset = new Vector3(0, 0, ahead) } };
}
