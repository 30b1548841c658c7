using Jitter2.Collision.Shapes;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;

namespace Movaria.Physics.Triggers;

/// <summary>
/// A region that notices bodies without touching them. Every entry is followed by exactly one exit, also when the
/// trigger is switched off or the body is removed while inside.
/// </summary>
public sealed class TriggerVolume
{
    private readonly TriggerSystem _system;
    private readonly ColliderShape _definition;
    private bool _enabled;

    internal TriggerVolume(TriggerSystem system, int id, ColliderShape shape, in Pose pose, LayerMask notices, int layer)
    {
        _system = system;
        _definition = shape;
        Id = id;
        Notices = notices;
        Layer = layer;
        Shape = shape.CreateInWorld(pose);
    }

    public int Id { get; }

    /// <summary>The layer that casts see this trigger on.</summary>
    public int Layer { get; }

    /// <summary>The layers of the bodies it reacts to.</summary>
    public LayerMask Notices { get; set; }

    public object? Owner { get; set; }

    public event Action<PhysicsBody>? Entered;
    public event Action<PhysicsBody>? Stayed;
    public event Action<PhysicsBody>? Exited;

    internal TransformedShape Shape { get; }

    /// <summary>Bodies already inside are entered at the very next step.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            _system.SearchNext(this);
            if (value)
                _system.Tree.AddProxy(Shape, active: false);
            else
                _system.Tree.RemoveProxy(Shape);
        }
    }

    public void MoveTo(in Pose pose)
    {
        Shape.Translation = pose.ToWorld(_definition.Offset).ToJitter();
        Shape.Transformation = (pose.Rotation * _definition.Rotation).ToJitterMatrix();
        _system.SearchNext(this);
        if (_enabled)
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
