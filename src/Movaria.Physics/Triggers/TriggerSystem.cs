/*
 * Works out which bodies are inside which triggers and raises enter, stay and exit from the
 * difference between two steps. PhysicsWorld.Step calls Update after the engine has moved
 * everything. Update swaps the two pair tables, fills the new one from moving bodies, from
 * triggers marked by SearchNext and from pairs at rest, and Publish then compares both. Add and
 * Remove may be called between updates; their effects show in the next one.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;

namespace Movaria.Physics.Triggers;

/// <summary>
/// Finds bodies inside triggers after each step. Triggers live in a tree of their own, which only moving bodies ask,
/// so thousands of resting triggers and parked cars cost nothing.
/// </summary>
public sealed class TriggerSystem
{
    private readonly PhysicsWorld _world;
    /// <summary>
    /// Has to hold the same shapes as Tree, since each shape found there is looked up here without
    /// a check.
    /// </summary>
    private readonly Dictionary<RigidBodyShape, TriggerVolume> _byShape = [];
    private readonly List<IDynamicTreeProxy> _found = new(256);
    private readonly List<(TriggerPhase Phase, TriggerVolume Trigger, PhysicsBody Body)> _events = new(256);
    private Dictionary<(int Trigger, int Body), (TriggerVolume Trigger, PhysicsBody Body)> _inside = new(256),
        _insideBefore = new(256);
    private readonly HashSet<TriggerVolume> _mustSearch = [];
    private int _nextId;

    internal TriggerSystem(PhysicsWorld world) => _world = world;

    /// <summary>
    /// The filter refuses all pairs: triggers are not matched with each other, and the tree just
    /// answers queries.
    /// </summary>
    internal DynamicTree Tree { get; } = new((_, _) => false);

    /// <summary>Bodies that are inside already enter at the very next step.</summary>
    public TriggerVolume Add(ColliderShape shape, in Pose pose, LayerMask notices)
    {
        var trigger = new TriggerVolume(this, _nextId++, shape, pose, notices);
        _byShape[trigger.Shape] = trigger;
        Tree.AddProxy(trigger.Shape, active: false);
        SearchNext(trigger);
        return trigger;
    }

    /// <summary>Bodies inside still get their exit after the next step.</summary>
    public void Remove(TriggerVolume trigger)
    {
        // Removing a trigger a second time does nothing.
        if (!_byShape.Remove(trigger.Shape))
            return;
        trigger.IsRemoved = true;
        Tree.RemoveProxy(trigger.Shape);
    }

    /// <summary>Bodies may be inside that have not moved: after adding or moving the trigger.</summary>
    internal void SearchNext(TriggerVolume trigger) => _mustSearch.Add(trigger);

    internal void Update()
    {
        // Pairs left in _inside keep the update going even when the last trigger is gone, because
        // they still need their exit.
        if (_byShape.Count == 0 && _inside.Count == 0 && _mustSearch.Count == 0)
            return;
        (_inside, _insideBefore) = (_insideBefore, _inside);
        // After the swap this table holds the pairs of two updates ago. Reusing both tables avoids
        // allocating new ones each step.
        _inside.Clear();

        foreach (PhysicsBody body in _world.Movers)
        {
            if (body.IsAwake || body.HasJumped)
                FindTriggersAround(body);
        }
        foreach (TriggerVolume trigger in _mustSearch)
            FindBodiesIn(trigger);
        // Pairs not carried over here must have been found again above, or they end in an exit.
        // That is how a removed trigger or a body taken out of the world leaves.
        foreach (var (key, pair) in _insideBefore)
        {
            // Nothing moved, so nothing changed.
            if (
                pair is { Trigger.IsRemoved: false, Body: { IsAwake: false, HasJumped: false, IsInWorld: true } }
                && !_mustSearch.Contains(pair.Trigger)
            )
                _inside.TryAdd(key, pair);
        }
        // Both kinds of marks are cleared before Publish, so that a trigger added or a jump marked
        // by a callback is kept for the next update.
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
        // A trigger can be added and removed before the same update and is then still in
        // _mustSearch.
        if (trigger.IsRemoved)
            return;
        _found.Clear();
        _world.Engine.DynamicTree.Query(_found, trigger.Shape.WorldBoundingBox);
        foreach (IDynamicTreeProxy proxy in _found)
        {
            if (proxy is RigidBodyShape { RigidBody.Tag: PhysicsBody { Motion: not BodyMotion.Static } body } shape)
                Test(trigger, body, shape);
        }
    }

    private void Test(TriggerVolume trigger, PhysicsBody body, RigidBodyShape shape)
    {
        // The cheap checks come first. The second also makes a body of several shapes count once:
        // after one shape is found inside, the others skip the exact test.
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
        // If body 7 was inside trigger 1 before and body 8 is now, 7 gets an exit and 8 an enter;
        // a body in both tables gets a stay.
        foreach (var (key, pair) in _insideBefore)
            if (!_inside.ContainsKey(key))
                _events.Add((TriggerPhase.Exit, pair.Trigger, pair.Body));
        foreach (var (key, pair) in _inside)
            _events.Add((_insideBefore.ContainsKey(key) ? TriggerPhase.Stay : TriggerPhase.Enter, pair.Trigger, pair.Body));
        // Sorted by phase, trigger and body, so that the order of callbacks does not depend on how
        // the dictionaries enumerate.
        _events.Sort(static (a, b) => ((int)a.Phase, a.Trigger.Id, a.Body.Id).CompareTo(((int)b.Phase, b.Trigger.Id, b.Body.Id)));
        foreach ((TriggerPhase phase, TriggerVolume trigger, PhysicsBody body) in _events)
            trigger.Raise(phase, body);
    }
}
