/*
 * Turns the entry of the player's car into a TriggerZone into an event, on which
 * HerdMoveOnZoneEnter sends the herd off and disables the trigger.
 */
using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.City.Herds;

/// <summary>Notices the player's car in its zone.</summary>
public sealed class HerdTrigger : Component
{
    public event Action? TriggerEntered;

    protected override void OnCreated()
    {
        // The zone must be on the same object by now; Herds adds it before the trigger.
        if (Object.Get<TriggerZone>() is { } zone)
            zone.Entered += OnEntered;
        else
            Log.Error("HerdTrigger requires a Collider component.");
    }

    private void OnEntered(SceneObject visitor)
    {
        // The subscription to the zone outlasts disabling, so ActiveAndEnabled is what keeps a
        // used trigger silent. A visitor without a car fails before the comparison and can't match
        // a missing player car.
        if (ActiveAndEnabled && visitor.Get<VehicleController>() is { } car && car == LevelManager.InstanceOrNull?.PlayerCar)
            TriggerEntered?.Invoke();
    }
}

/// <summary>Sends a herd to another area, once, when the player comes.</summary>
public sealed class HerdMoveOnZoneEnter : Component
{
    private static readonly Vector2 speedRange = new(1.6f, 1.9f);

    public required PositionFinder DestinationFinder { get; init; }

    public required HerdController Controller { get; init; }

    public required HerdTrigger Trigger { get; init; }

    protected override void OnCreated()
    {
        Trigger.Enabled = true;
        Trigger.TriggerEntered += OnTriggerEntered;
    }

    private void OnTriggerEntered()
    {
        Controller.MoveTowardsDestination(DestinationFinder, speedRange);
        Trigger.Enabled = false;
    }
}
