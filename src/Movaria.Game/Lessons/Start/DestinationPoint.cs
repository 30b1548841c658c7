using Movaria.Game.States;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Lessons.Start;

/// <summary>Notices the player in the <see cref="TriggerZone"/> of its object, and tells the car from the player on foot.</summary>
public abstract class DestinationPoint : Component
{
    private bool _isWalkerInside,
        _isGoing;

    public bool IsInTrigger { get; private set; }

    protected TriggerZone Zone => Object.GetRequired<TriggerZone>();

    /// <summary>Switches the place off. Whoever is inside isn't told to have left.</summary>
    public virtual void Disable()
    {
        _isGoing = true;
        Object.Active = false;
        _isGoing = IsInTrigger = false;
    }

    protected override void OnCreated()
    {
        Zone.Entered += visitor => OnCrossed(visitor, isInside: true);
        Zone.Exited += visitor => OnCrossed(visitor, isInside: false);
    }

    // Whoever is inside by then enters anew.
    protected override void OnEnabled() => IsInTrigger = _isWalkerInside = false;

    protected virtual void TriggerEnterCar() { }

    protected virtual void TriggerExitCar() { }

    protected virtual void TriggerEnterPlayer() { }

    protected virtual void TriggerExitPlayer() { }

    // Who walks has no body that the zone could notice.
    protected override void OnFixedStep()
    {
        bool isInside = LevelManager.InstanceOrNull?.Walker is { } walker && Zone.Enabled && IsInZone(walker.Transform.Position + Vector3.UnitY);
        if (isInside == _isWalkerInside)
            return;

        IsInTrigger = _isWalkerInside = isInside;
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

        IsInTrigger = isInside;
        if (isInside)
            TriggerEnterCar();
        else
            TriggerExitCar();
    }
}
