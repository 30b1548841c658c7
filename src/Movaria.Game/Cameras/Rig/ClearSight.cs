using Movaria.Game.City;
using Movaria.Physics.Bodies;
using Movaria.Physics.Queries;

namespace Movaria.Game.Cameras.Rig;

/// <summary>
/// Dissolves what hides a camera's target, for as long as it does. That leaves the picture whole, since a car that is cut open
/// looks worse than one in the way.
/// </summary>
/// <param name="layers">Of what may dissolve. What is fixed there stays.</param>
/// <param name="radius">Metres round the line of sight that are kept free.</param>
internal sealed class ClearSight(PhysicsModule physics, Layers layers, float radius)
{
    private const float SecondsToDissolve = 0.15f;

    /// <summary>The share of each that is left.</summary>
    private readonly Dictionary<IDissolves, float> _dissolving = new(16);
    private readonly HashSet<IDissolves> _inTheWay = new(16);
    private Predicate<PhysicsBody>? _isSeenTo;

    /// <summary>Call it in each frame.</summary>
    public void Keep(Vector3 eye, Vector3 target, float delta)
    {
        _inTheWay.Clear();
        var way = target - eye;
        var filter = new CastFilter(layers.Mask, Unless: _isSeenTo ??= body => ThingOf(body) is not { } thing || _inTheWay.Contains(thing));
        while (physics.World.Queries.SphereCast(eye, radius, Vector3.Normalize(way), way.Length(), filter, out var hit) && hit.Body is { } body)
        {
            var thing = ThingOf(body)!;
            _inTheWay.Add(thing);
            _dissolving.TryAdd(thing, 1);
        }

        foreach (var (thing, before) in _dissolving)
        {
            float left = Math.Clamp(before + (_inTheWay.Contains(thing) ? -delta : delta) / SecondsToDissolve, 0, 1);
            thing.Alive?.Dissolve(left, eye);
            if (left < 1)
                _dissolving[thing] = left;
            else
                _dissolving.Remove(thing);
        }
    }

    /// <summary>Shows all of it again, at once.</summary>
    public void End()
    {
        foreach (var thing in _dissolving.Keys)
            thing.Alive?.Dissolve(left: 1, eye: default);
        _dissolving.Clear();
    }

    /// <summary>None for what is too thin to hide anybody, such as a barrier.</summary>
    private static IDissolves? ThingOf(PhysicsBody body) => (body.Owner as SceneObject)?.GetInParents<IDissolves>();
}
