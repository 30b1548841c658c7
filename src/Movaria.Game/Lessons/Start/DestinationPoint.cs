namespace Movaria.Game.Lessons.Start;

/// <summary>Notices the player's car in the <see cref="TriggerZone"/> of its object.</summary>
public abstract class DestinationPoint : Component
{
    public bool IsInTrigger { get; private set; }

    protected TriggerZone Zone => Object.GetRequired<TriggerZone>();

    protected override void OnCreated()
    {
        Zone.Entered += visitor => OnCrossed(visitor, isInside: true);
        Zone.Exited += visitor => OnCrossed(visitor, isInside: false);
    }

    protected virtual void TriggerEnterCar() { }

    protected virtual void TriggerExitCar() { }

    private void OnCrossed(SceneObject visitor, bool isInside)
    {
        if (visitor.Tag != Tag.Vehicle)
            return;

        IsInTrigger = isInside;
        if (isInside)
            TriggerEnterCar();
        else
            TriggerExitCar();
    }
}
