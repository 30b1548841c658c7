using Movaria.Game.City;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Events.People;

/// <summary>Keeps the traffic before a crossing while a lesson's people are on it.</summary>
public sealed class CrosswalkStopper(Crossing crossing)
{
    public void Activate() => CityMap.InstanceOrNull?.Traffic.HoldCrossing(crossing, true);

    public void Deactivate() => CityMap.InstanceOrNull?.Traffic.HoldCrossing(crossing, false);
}
