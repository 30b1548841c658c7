using Movaria.Game.Lessons.Loading;

namespace Movaria.Game.Lessons.Events.People;

/// <summary>A group at the zebra crossing of the place's block.</summary>
internal sealed class PedestriansLayout : EventLayout
{
    // Time to see them step out and to stop gently from 50 km/h.
    private const float Warning = 55;

    public override void Furnish(SceneObject point, RouteStop stop)
    {
        var (crossing, at) = stop.Node.Lane.Crossings.Find(point => point.Crossing.Junction is null);
        float ahead = at - stop.Node.Along;
        if (crossing is null || MathF.Abs(ahead) > 10)
            throw new InvalidDataException($"{stop.Place}: the crossing is at {at:0} m, if there is one");

        AddArea(point, new RouteEventForbiddenArea(), Zone(width: 24, length: 3.4f, ahead: ahead));
        point.Add(
            new RouteEventPedestrianCrossing
            {
                Stretch = stop.Stretch(Warning, ahead + 10),
                Stopper = point.Add(new CrosswalkStopper { Crossing = crossing }),
                MustAlign = true,
            }
        );
    }
}
