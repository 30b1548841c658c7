using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;

namespace Movaria.Physics.Triggers;

/// <summary>
/// Finds bodies inside triggers after each step. Triggers live in a tree of their own, which only moving bodies ask,
/// so thousands of resting triggers and parked cars cost nothing.
/// </summary>
public sealed class TriggerSystem
{
    private readonly PhysicsWorld _world;
    private readonly World _engine;
    private readonly Dictionary<RigidBodyShape, TriggerVolume> _byShape = [];
    private readonly List<IDynamicTreeProxy> _found = [];
    private readonly List<(TriggerPhase Phase, TriggerVolume Trigger, PhysicsBody Body)> _events = [];
    private Dictionary<(int Trigger, int Body), (TriggerVolume Trigger, PhysicsBody Body)> _inside = [],
        _insideBefore = [];
    private readonly HashSet<TriggerVolume> _mustSearch = [];
    private int _nextId;

    internal TriggerSystem(PhysicsWorld world, World engine)
    {
        _world = world;
        _engine = engine;
        world.Queries.Triggers = this;
    }

    internal DynamicTree Tree { get; } = new((_, _) => false);

    public TriggerVolume Add(ColliderShape shape, in Pose pose, LayerMask notices, int layer = 0, bool enabled = true)
    {
        var trigger = new TriggerVolume(this, _nextId++, shape, pose, notices, layer);
        _byShape[trigger.Shape] = trigger;
        trigger.Enabled = enabled;
        return trigger;
    }

    /// <summary>Bodies inside still get their exit after the next step.</summary>
    public void Remove(TriggerVolume trigger)
    {
        trigger.Enabled = false;
        _byShape.Remove(trigger.Shape);
    }

    internal bool RayCast(Vector3 origin, Vector3 direction, float distance, LayerMask layers, out CastHit hit)
    {
        hit = default;
        if (
            !Tree.RayCast(
                origin.ToJitter(),
                direction.ToJitter(),
                distance,
                proxy => layers.Contains(_byShape[(RigidBodyShape)proxy].Layer),
                result => result.Lambda > 0,
                out IDynamicTreeProxy? found,
                out JVector normal,
                out float at
            )
        )
            return false;
        hit = new CastHit(origin + direction * at, normal.ToNumerics(), at, 0, null, null, _byShape[(RigidBodyShape)found!]);
        return true;
    }

    internal bool SphereCast(Vector3 centre, float radius, Vector3 direction, float distance, LayerMask layers, out CastHit hit)
    {
        hit = default;
        if (
            !Tree.SweepCastSphere(
                radius,
                centre.ToJitter(),
                direction.ToJitter(),
                distance,
                proxy => layers.Contains(_byShape[(RigidBodyShape)proxy].Layer),
                null,
                out IDynamicTreeProxy? found,
                out _,
                out JVector point,
                out JVector away,
                out float at
            )
        )
            return false;
        hit = new CastHit(at > 0 ? point.ToNumerics() : centre, -away.ToNumerics(), at, 0, null, null, _byShape[(RigidBodyShape)found!]);
        return true;
    }

    /// <summary>Bodies may be inside that have not moved: after switching on or moving the trigger.</summary>
    internal void SearchNext(TriggerVolume trigger) => _mustSearch.Add(trigger);

    internal void Update()
    {
        if (_byShape.Count == 0 && _inside.Count == 0 && _mustSearch.Count == 0)
            return;
        (_inside, _insideBefore) = (_insideBefore, _inside);
        _inside.Clear();

        foreach (PhysicsBody body in _world.Movers)
        {
            if (body.IsAwake || body.HasJumped)
                FindTriggersAround(body);
        }
        foreach (TriggerVolume trigger in _mustSearch)
            FindBodiesIn(trigger);
        foreach (var (key, pair) in _insideBefore)
        {
            // Nothing moved, so nothing changed.
            if (
                pair is { Trigger.Enabled: true, Body: { IsAwake: false, HasJumped: false, IsRemoved: false } }
                && !_mustSearch.Contains(pair.Trigger)
            )
                _inside.TryAdd(key, pair);
        }
        _mustSearch.Clear();
        foreach (PhysicsBody body in _world.Movers)
            body.HasJumped = false;
        Publish();
    }

    private void FindTriggersAround(PhysicsBody body)
    {
        foreach (RigidBodyShape shape in body.Rigid.Shapes)
        {
            _found.Clear();
            Tree.Query(_found, shape.WorldBoundingBox);
            foreach (IDynamicTreeProxy proxy in _found)
                Test(_byShape[(RigidBodyShape)proxy], body, shape);
        }
    }

    private void FindBodiesIn(TriggerVolume trigger)
    {
        if (!trigger.Enabled)
            return;
        _found.Clear();
        _engine.DynamicTree.Query(_found, trigger.Shape.WorldBoundingBox);
        foreach (IDynamicTreeProxy proxy in _found)
        {
            if (proxy is RigidBodyShape { RigidBody.Tag: PhysicsBody { Motion: not BodyMotion.Static } body } shape)
                Test(trigger, body, shape);
        }
    }

    private void Test(TriggerVolume trigger, PhysicsBody body, RigidBodyShape shape)
    {
        if (
            trigger.Notices.Contains(body.Layer)
            && !_inside.ContainsKey((trigger.Id, body.Id))
            && NarrowPhase.Overlap(trigger.Shape, shape, body.Rigid.Orientation, body.Rigid.Position)
        )
            _inside.Add((trigger.Id, body.Id), (trigger, body));
    }

    /// <summary>Callbacks may change anything, so the events are all known before the first one is raised.</summary>
    private void Publish()
    {
        _events.Clear();
        foreach (var (key, pair) in _insideBefore)
            if (!_inside.ContainsKey(key))
                _events.Add((TriggerPhase.Exit, pair.Trigger, pair.Body));
        foreach (var (key, pair) in _inside)
            if (!_insideBefore.ContainsKey(key))
                _events.Add((TriggerPhase.Enter, pair.Trigger, pair.Body));
        foreach (var (key, pair) in _inside)
            if (_insideBefore.ContainsKey(key))
                _events.Add((TriggerPhase.Stay, pair.Trigger, pair.Body));
        _events.Sort(static (a, b) => ((int)a.Phase, a.Trigger.Id, a.Body.Id).CompareTo(((int)b.Phase, b.Trigger.Id, b.Body.Id)));
        foreach ((TriggerPhase phase, TriggerVolume trigger, PhysicsBody body) in _events)
            trigger.Raise(phase, body);
    }
}
