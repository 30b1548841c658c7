using Movaria.Game.City.Herds;
using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.Animals;

/// <summary>The herd beside the place's block crosses the road.</summary>
internal sealed class AnimalsLayout : EventLayout
{
    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var lane = stop.Node.Lane;
        var herd = GameHost.Current.World.Find<Herds>()?.All.FirstOrDefault(herd => herd.Pasture.Road.Section == lane.Road);
        float? at = herd is null ? null : lane.Curve.Project(herd.Pasture.Crossing).Along;
        if (at is not { } crossing || MathF.Abs(crossing - stop.Node.Along) > 10)
            throw new InvalidDataException($"{stop.Place}: the herd crosses at {at:0} m, if there is one");

        float ahead = crossing - stop.Node.Along,
            warning = RouteEventAnimalsCrossing.WarningSeconds * lane.SpeedLimit;
        AddArea(point, new RouteEventForbiddenArea { PenaltyReason = "ANIMALS_ON_ROAD" }, Zone(width: 24, length: 8, ahead: ahead));
        point.Add(new RouteEventAnimalsCrossing { Stretch = stop.Stretch(warning + 10 - ahead, ahead + 30), Herd = herd! });
    }
}
