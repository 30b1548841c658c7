using Jitter2.Collision.Shapes;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;

namespace Movaria.Physics.Triggers;

/// <summary>
/// A region that notices bodies without touching them. Every entry is followed by exactly one exit, also when the
/// trigger or the body is removed while it is inside.
/// </summary>
public sealed class TriggerVolume
{
    private readonly TriggerSystem _system;
    private readonly ColliderShape _definition;

    internal TriggerVolume(TriggerSystem system, int id, ColliderShape shape, in Pose pose, LayerMask notices)
    {
        _system = system;
        _definition = shape;
        Id = id;
        Notices = notices;
        Shape = shape.CreateInWorld(pose);
    }

    public int Id { get; }

    /// <summary>The layers of the bodies it reacts to.</summary>
    public LayerMask Notices { get; }

    public event Action<PhysicsBody>? Entered;
    public event Action<PhysicsBody>? Stayed;
    public event Action<PhysicsBody>? Exited;

    internal TransformedShape Shape { get; }

    internal bool IsRemoved { get; set; }

    public void MoveTo(in Pose pose)
    {
        Shape.Translation = pose.ToWorld(_definition.Offset).ToJitter();
        Shape.Transformation = (pose.Rotation * _definition.Rotation).ToJitterMatrix();
        _system.SearchNext(this);
        if (!IsRemoved)
            _system.Tree.Update(Shape);
    }

    internal void Raise(TriggerPhase phase, PhysicsBody body) =>
        (
            phase switch
            {
                TriggerPhase.Enter => Entered,
                TriggerPhase.Stay => Stayed,
                _ => Exited,
            }
        )?.Invoke(body);
}

internal enum TriggerPhase
{
    Exit,
    Enter,
    Stay,
}
