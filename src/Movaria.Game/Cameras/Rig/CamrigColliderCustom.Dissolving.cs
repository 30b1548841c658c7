using Movaria.Game.City;
using Movaria.Physics.Bodies;
using Movaria.Physics.Queries;

namespace Movaria.Game.Cameras.Rig;

// What hides the target for a moment. It leaves the picture whole, since a car that is cut open looks worse than one in the way.
public sealed partial class CamrigColliderCustom
{
    private const float SecondsToDissolve = 0.15f;

    /// <summary>The share of each that is left.</summary>
    private readonly Dictionary<PhysicsBody, float> _dissolving = new(16);
    private readonly HashSet<PhysicsBody> _inTheWay = new(16);
    private Predicate<PhysicsBody> _isKnown = null!;

    /// <summary>Bodies on these don't move the camera either, but dissolve while they are in the way. What is fixed there is an obstacle.</summary>
    public Layers DissolvingLayers { get; init; }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (var body in _dissolving.Keys)
            Dissolve(body, left: 1, eye: default);
        _dissolving.Clear();
    }

    private static void Dissolve(PhysicsBody body, float left, Vector3 eye)
    {
        if (body.Owner is SceneObject { IsAlive: true } owner)
            owner.Get<IDissolves>()?.Dissolve(left, eye);
    }

    private void DissolveOthers(Vector3 eye, Vector3 target, float delta)
    {
        _inTheWay.Clear();
        var way = target - eye;
        var filter = new CastFilter(DissolvingLayers.Mask, Unless: _isKnown);
        while (
            _physics.World.Queries.SphereCast(eye, CameraRadius, Vector3.Normalize(way), way.Length(), filter, out var hit) && hit.Body is { } body
        )
        {
            _inTheWay.Add(body);
            _dissolving.TryAdd(body, 1);
        }

        foreach (var (body, before) in _dissolving)
        {
            float left = Math.Clamp(before + (_inTheWay.Contains(body) ? -delta : delta) / SecondsToDissolve, 0, 1);
            Dissolve(body, left, eye);
            if (left < 1)
                _dissolving[body] = left;
            else
                _dissolving.Remove(body);
        }
    }
}
