using Movaria.Game.City;
using Movaria.Roads.Network;

namespace Movaria.Game.Lessons.Events.People;

/// <summary>Keeps the traffic before a crossing while a lesson's people are on it.</summary>
public sealed class CrosswalkStopper : Component
{
    private Routine? _autoDeactivation;

    public required Crossing Crossing { get; init; }

    public bool IsHolding { get; private set; }

    /// <param name="autoDeactivateTime">Seconds after which the traffic goes on by itself; 0 for never.</param>
    public void Activate(float autoDeactivateTime = 0)
    {
        Hold(true);
        if (autoDeactivateTime > 0)
            _autoDeactivation = Invoke(Deactivate, autoDeactivateTime);
    }

    public void Deactivate() => Hold(false);

    protected override void OnDisabled()
    {
        if (IsHolding)
            Hold(false);
    }

    private void Hold(bool isHeld)
    {
        _autoDeactivation?.Stop();
        IsHolding = isHeld;
        CityMap.InstanceOrNull?.Traffic.HoldCrossing(Crossing, isHeld);
    }
}
