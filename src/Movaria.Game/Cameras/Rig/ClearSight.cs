using Movaria.Game.City;
using Movaria.Physics.Bodies;
using Movaria.Physics.Queries;

namespace Movaria.Game.Cameras.Rig;

// What hides the target for a moment. It leaves the picture whole, since a car that is cut open looks worse than one in the way.
public sealed partial class CamrigColliderCustom
{
    private const float SecondsToDissolve = 0.15f;

    /// <summary>The share of each that is left.</summary>
    private readonly Dictionary<IDissolves, float> _dissolving = new(16);
    private readonly HashSet<IDissolves> _inTheWay = new(16);
    private Predicate<PhysicsBody> _isSeenTo = null!;

    /// <summary>Bodies on these don't move the camera either, but dissolve while they are in the way. What is fixed there is an obstacle.</summary>
    public Layers DissolvingLayers { get; init; }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (var thing in _dissolving.Keys)
            thing.Alive?.Dissolve(left: 1, eye: default);
        _dissolving.Clear();
    }

    /// <summary>None for what is too thin to hide anybody, such as a barrier.</summary>
    private static IDissolves? ThingOf(PhysicsBody body) => (body.Owner as SceneObject)?.GetInParents<IDissolves>();

    private void DissolveOthers(Vector3 eye, Vector3 target, float delta)
    {
        _inTheWay.Clear();
        var way = target - eye;
        var filter = new CastFilter(DissolvingLayers.Mask, Unless: _isSeenTo);
        while (
            _physics.World.Queries.SphereCast(eye, CameraRadius, Vector3.Normalize(way), way.Length(), filter, out var hit) && hit.Body is { } body
        )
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
}
