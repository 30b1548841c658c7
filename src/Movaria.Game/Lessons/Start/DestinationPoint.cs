using Movaria.Game.States;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Lessons.Start;

/// <summary>Notices the player in the <see cref="TriggerZone"/> of its object, and tells the car from the player on foot.</summary>
public abstract class DestinationPoint : Component
{
    private bool _isWalkerInside,
        _isGoing;

    /// <summary>The player's car, or the player on foot.</summary>
    public SceneObject? ObjectInsideTrigger
    {
        get => field.Alive;
        private set;
    }

    public bool IsInTrigger => ObjectInsideTrigger.IsAlive;

    protected TriggerZone Zone => Object.GetRequired<TriggerZone>();

    /// <summary>Switches the place off. Whoever is inside isn't told to have left.</summary>
    public virtual void Disable()
    {
        _isGoing = true;
        Object.Active = false;
        (_isGoing, ObjectInsideTrigger) = (false, null);
    }

    protected override void OnCreated()
    {
        Zone.Entered += visitor => OnCrossed(visitor, isInside: true);
        Zone.Exited += visitor => OnCrossed(visitor, isInside: false);
    }

    // Whoever is inside by then enters anew.
    protected override void OnEnabled() => (ObjectInsideTrigger, _isWalkerInside) = (null, false);

    protected virtual void TriggerEnterCar() { }

    protected virtual void TriggerExitCar() { }

    protected virtual void TriggerEnterPlayer() { }

    protected virtual void TriggerExitPlayer() { }

    // Who walks has no body that the zone could notice.
    protected override void OnFixedStep()
    {
        var walker = LevelManager.InstanceOrNull?.Walker;
        bool isInside = walker is not null && Zone.Enabled && IsInZone(walker.Transform.Position + Vector3.UnitY);
        if (isInside == _isWalkerInside)
            return;

        (ObjectInsideTrigger, _isWalkerInside) = (isInside ? walker : null, isInside);
        if (isInside)
            TriggerEnterPlayer();
        else
            TriggerExitPlayer();
    }

    private bool IsInZone(Vector3 place)
    {
        if (Zone.Shape is not BoxCollider box)
            return false;
        var away = Vector3.Abs(new Pose(box.Offset, box.Rotation).ToLocal(Transform.Pose.ToLocal(place))) * 2;
        return away.X <= box.Size.X && away.Y <= box.Size.Y && away.Z <= box.Size.Z;
    }

    private void OnCrossed(SceneObject visitor, bool isInside)
    {
        if (visitor.Tag != Tag.Vehicle || _isGoing)
            return;

        ObjectInsideTrigger = isInside ? visitor : null;
        if (isInside)
            TriggerEnterCar();
        else
            TriggerExitCar();
    }
}
