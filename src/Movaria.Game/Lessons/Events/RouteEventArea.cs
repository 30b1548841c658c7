using Movaria.Game.Lessons.Start;

namespace Movaria.Game.Lessons.Events;

/// <summary>A zone below a route event. It is armed when the event starts, and reports once.</summary>
public abstract class RouteEventArea : DestinationPoint
{
    protected RouteEvent? RouteEvent { get; private set; }

    public void HandleRouteEvent(RouteEvent routeEvent)
    {
        RouteEvent = routeEvent;
        Zone.Enabled = true;
    }

    /// <summary>Only the zone: the area may be armed again.</summary>
    public override void Disable() => Zone.Enabled = false;

    protected override void OnCreated()
    {
        base.OnCreated();
        Disable();
    }
}

/// <summary>Tells its event whether the car is still there.</summary>
public sealed class RouteEventActiveArea : RouteEventArea
{
    protected override void TriggerEnterCar() => RouteEvent.Alive?.OnEnterActiveArea();

    protected override void TriggerExitCar()
    {
        RouteEvent.Alive?.OnExitActiveArea();
        Disable();
    }
}

public sealed class RouteEventForbiddenArea : RouteEventArea
{
    public int Penalty { get; init; } = 100;

    /// <summary>The key of a text.</summary>
    public string PenaltyReason { get; init; } = "FORBIDDEN_AREA";

    /// <summary>For an event that treats its areas differently.</summary>
    public string CustomReason { get; init; } = "";

    protected override void TriggerEnterCar()
    {
        RouteEvent.Alive?.OnEnterForbiddenArea(this);
        Disable();
    }
}

public sealed class RouteEventCompleteArea : RouteEventArea
{
    protected override void TriggerEnterCar()
    {
        RouteEvent.Alive?.OnEnterEventCompleteArea(this);
        Disable();
    }
}
