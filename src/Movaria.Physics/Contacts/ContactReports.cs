/*
 * Contact data flows through here in two stages. CollectSlice runs once for a slice and adds the
 * impulses of the listening bodies to _touches, keyed by body id and other id. Publish runs after
 * the last slice, compares _touches with the table of the previous step to tell Enter, Stay and
 * Exit apart, raises the events, and then swaps the tables. Two listening bodies that touch get an
 * entry each, under mirrored keys.
 */
using System.Runtime.InteropServices;
using Jitter2.Dynamics;
using Movaria.Physics.Bodies;
using Movaria.Physics.Meshes;

namespace Movaria.Physics.Contacts;

/// <summary>
/// Sums up contact impulses over the slices of a step (the engine itself only keeps those of the last slice) and
/// tells the listeners afterwards, in the order of their ids.
/// </summary>
internal sealed class ContactReports
{
    private struct Touch(PhysicsBody body, object other)
    {
        public readonly PhysicsBody Body = body;
        public readonly object Other = other;
        public float Impulse,
            Strongest;
        public Vector3 Point,
            Normal,
            RelativeVelocity;
    }

    /// <summary>
    /// Shared by both passes of Publish: SortedKeys refills it, so a returned list is only good
    /// until the next call.
    /// </summary>
    private readonly List<(int Body, int Other)> _keys = new(64);
    private Dictionary<(int Body, int Other), Touch> _touches = new(64),
        _touchesBefore = new(64);

    public void CollectSlice(List<PhysicsBody> bodies)
    {
        foreach (PhysicsBody body in bodies)
        {
            if (!body.ReportsContacts)
                continue;
            foreach (Arbiter arbiter in body.Rigid.Contacts)
                Collect(body, arbiter);
        }
    }

    public void Publish()
    {
        // Both tables must be empty to stop here, because a touch that has just ended shows up
        // only in the older one.
        if (_touches.Count == 0 && _touchesBefore.Count == 0)
            return;
        // An Exit carries just the two parties; impulse, point, normal and velocity stay zero.
        foreach (var key in SortedKeys(_touchesBefore))
            if (!_touches.ContainsKey(key))
                Raise(CollisionPhase.Exit, new Touch(_touchesBefore[key].Body, _touchesBefore[key].Other));
        foreach (var key in SortedKeys(_touches))
            Raise(_touchesBefore.ContainsKey(key) ? CollisionPhase.Stay : CollisionPhase.Enter, _touches[key]);
        (_touches, _touchesBefore) = (_touchesBefore, _touches);
        // After the swap this is the table from the step before, emptied for reuse by the next
        // step.
        _touches.Clear();
    }

    private List<(int Body, int Other)> SortedKeys(Dictionary<(int Body, int Other), Touch> touches)
    {
        _keys.Clear();
        foreach (var (key, _) in touches)
            _keys.Add(key);
        _keys.Sort();
        return _keys;
    }

    private void Collect(PhysicsBody body, Arbiter arbiter)
    {
        bool isFirst = arbiter.Body1 == body.Rigid;
        object? other = (isFirst ? arbiter.Body2 : arbiter.Body1).Tag;
        ref ContactData data = ref arbiter.Handle.Data;
        for (int i = 0; i < 4; i++)
        {
            if ((data.UsageMask & (ContactData.MaskContact0 << i)) == 0)
                continue;
            ref ContactData.Contact contact = ref i == 0
                ? ref data.Contact0
                : ref i == 1 ? ref data.Contact1 : ref i == 2 ? ref data.Contact2 : ref data.Contact3;
            // A contact without impulse makes no entry, so a pair that stays close but stops
            // pressing gets an Exit.
            if (contact.Impulse <= 0 || other is null)
                continue;

            // Bodies and meshes share one key space, so their ids must not coincide.
            int otherKey = other is PhysicsBody b ? b.Id : ((StaticMesh)other).Id;
            // The reference points into the table, so nothing may be added to it while touch is in
            // use.
            ref Touch touch = ref CollectionsMarshal.GetValueRefOrAddDefault(_touches, (body.Id, otherKey), out bool isKnown);
            if (!isKnown)
                touch = new Touch(body, other);
            touch.Impulse += contact.Impulse;
            // Impulses 2, 5 and 3 add up to 10, but point, normal and velocity come from the 5.
            if (contact.Impulse <= touch.Strongest)
                continue;
            touch.Strongest = contact.Impulse;
            touch.Normal = contact.Normal.ToNumerics() * (isFirst ? -1 : 1);
            touch.Point = body.WorldCenterOfMass + (isFirst ? contact.RelativePosition1 : contact.RelativePosition2).ToNumerics();
            touch.RelativeVelocity = body.PreviousVelocity - ((other as PhysicsBody)?.PreviousVelocity ?? Vector3.Zero);
        }
    }

    private static void Raise(CollisionPhase phase, Touch touch)
    {
        // A listener called earlier in this round may have taken the body out of the world.
        if (!touch.Body.IsInWorld)
            return;
        touch.Body.RaiseCollided(
            new CollisionReport(
                phase,
                touch.Body,
                touch.Other as PhysicsBody,
                touch.Other as StaticMesh,
                touch.Impulse,
                touch.Point,
                touch.Normal,
                touch.RelativeVelocity
            )
        );
    }
}
