using Movaria.Physics.Bodies;
using Movaria.Physics.Triggers;

namespace Movaria.Engine.Bodies;

/// <summary>
/// Notices bodies in a region without touching them, also sleeping ones. A body enters once, however many colliders
/// it has, and every entry gets its exit: at once when the zone is switched off, after the next step when the body
/// leaves or ends. The object that is told may then be a destroyed one.
/// </summary>
public sealed class TriggerZone : Component
{
    [Inject]
    private PhysicsModule _physics;
    private readonly List<SceneObject> _inside = new(8);
    private TriggerVolume? _volume;
    private uint _placedVersion;

    /// <summary>Around the object; its scale doesn't count.</summary>
    public required ColliderShape Shape { get; init; }

    public Layers Notices { get; init; } = Layers.Vehicle;

    /// <summary>Whether the zone follows its object. Others stay where they were switched on, and cost nothing.</summary>
    public bool Moves { get; init; }

    public IReadOnlyList<SceneObject> Inside => _inside;

    public event Action<SceneObject>? Entered;

    /// <summary>In each step after that of the entry.</summary>
    public event Action<SceneObject>? Stayed;

    public event Action<SceneObject>? Exited;

    protected override void OnEnabled()
    {
        var volume = _volume = _physics.World.Triggers.Add(Shape, Transform.Pose, Notices.Mask);
        // A volume that has been taken away still reports its exits, which have been told by then.
        volume.Entered += body => OnEntered(volume, body);
        volume.Stayed += body => OnStayed(volume, body);
        volume.Exited += body => OnExited(volume, body);
        _placedVersion = Transform.Version;
        if (Moves)
            _physics.MovingZones.Add(this);
    }

    protected override void OnDisabled()
    {
        if (Moves)
            _physics.MovingZones.Remove(this);
        _physics.World.Triggers.Remove(_volume!);
        _volume = null;
        while (_inside is [.., var last])
        {
            _inside.RemoveAt(_inside.Count - 1);
            Tell(Exited, last);
        }
    }

    internal void Follow()
    {
        if (_placedVersion == Transform.Version)
            return;

        _placedVersion = Transform.Version;
        _volume?.MoveTo(Transform.Pose);
    }

    private void OnEntered(TriggerVolume volume, PhysicsBody body)
    {
        if (volume != _volume || IsDestroyed || body.Object is not { IsDestroyed: false } visitor)
            return;

        _inside.Add(visitor);
        Tell(Entered, visitor);
    }

    private void OnExited(TriggerVolume volume, PhysicsBody body)
    {
        if (volume == _volume && body.Object is { } visitor && _inside.Remove(visitor))
            Tell(Exited, visitor);
    }

    private void OnStayed(TriggerVolume volume, PhysicsBody body)
    {
        if (volume == _volume && body.Object is { } visitor)
            Tell(Stayed, visitor);
    }
}
