using Movaria.Game.Lessons.Events.People;
using Movaria.Game.Lessons.Start;
using Movaria.Game.States;

namespace Movaria.Game.Lessons.Events;

/// <summary>A zone below a route event that the car must keep out of. It is armed each time the event begins, and reports once.</summary>
public sealed class RouteEventForbiddenArea : DestinationPoint
{
    private const float Standing = 2;

    private RouteEvent? _routeEvent;

    public int Penalty { get; init; } = 100;

    /// <summary>The key of a text.</summary>
    public string PenaltyReason { get; init; } = "FORBIDDEN_AREA";

    /// <summary>For an event that treats its areas differently.</summary>
    public string CustomReason { get; init; } = "";

    public void HandleRouteEvent(RouteEvent routeEvent)
    {
        _routeEvent = routeEvent;
        Zone.Enabled = true;
    }

    /// <summary>Only the zone: the area may be armed again.</summary>
    public override void Disable() => Zone.Enabled = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        Disable();
    }

    protected override void TriggerEnterCar()
    {
        // Somebody who walks into a standing car hasn't been hit.
        if (CustomReason == RouteEventPedestrianCrossing.PedestrianHit && LevelManager.Instance.PlayerCar.Alive is not { SpeedKmh: > Standing })
            return;

        _routeEvent.Alive?.OnEnterForbiddenArea(this);
        Disable();
    }
}
