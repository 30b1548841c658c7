using Movaria.Game.City;
using Movaria.Physics.Bodies;
using Movaria.Physics.Filters;
using Movaria.Physics.Queries;

namespace Movaria.Game.Cameras.Rig;

/// <summary>
/// Dissolves what hides a camera's target, for as long as it does. That leaves the picture whole, since a car that is cut open
/// looks worse than one in the way. All cameras share it: while the view goes from one to another, both are kept free.
/// </summary>
internal sealed class ClearSight(PhysicsModule physics)
{
    private const float SecondsToDissolve = 0.15f;

    /// <summary>Metres by which a thing has to be farther off the line to come back, so that one that keeps its distance doesn't flicker.</summary>
    private const float Margin = 0.15f;

    /// <summary>Whatever can dissolve is on one of these.</summary>
    private static readonly LayerMask Movables = (Layers.Props | Layers.TrafficVehicle).Mask;

    /// <summary>The share of each that is left.</summary>
    private readonly Dictionary<IDissolves, float> _dissolving = new(16);
    private readonly HashSet<IDissolves> _inTheWay = new(16);
    private Predicate<PhysicsBody>? _isSeenTo,
        _isWhole;
    private Vector3? _eye;

    /// <summary>No search finds these, so each adds and removes itself.</summary>
    public List<IBodiless> Bodiless { get; } = [];

    /// <summary>None for what is fixed, or too thin to hide anybody, such as a barrier.</summary>
    public static IDissolves? ThingOf(PhysicsBody body) =>
        Movables.Contains(body.Layer) ? (body.Owner as SceneObject)?.GetInParents<IDissolves>() : null;

    /// <summary>Call it in each frame.</summary>
    /// <param name="radius">Metres round the line of sight that are kept free.</param>
    public void Keep(Vector3 eye, Vector3 target, float radius)
    {
        _eye = eye;
        Search(eye, target, radius, _isSeenTo ??= body => ThingOf(body) is not { } thing || _inTheWay.Contains(thing));
        Search(
            eye,
            target,
            radius + Margin,
            _isWhole ??= body => ThingOf(body) is not { } thing || _inTheWay.Contains(thing) || !_dissolving.ContainsKey(thing)
        );
        foreach (var thing in Bodiless)
        {
            if (IsBetween(thing, eye, target, _dissolving.ContainsKey(thing) ? radius + Margin : radius))
                _inTheWay.Add(thing);
        }
    }

    /// <summary>Once a frame, when the cameras are in their places.</summary>
    internal void Advance(float delta)
    {
        foreach (var thing in _inTheWay)
            _dissolving.TryAdd(thing, 1);
        foreach (var (thing, before) in _dissolving)
        {
            // A view from the seat keeps nothing free, and its mirrors show at once what is behind the car.
            float left = _eye is null ? 1 : Math.Clamp(before + (_inTheWay.Contains(thing) ? -delta : delta) / SecondsToDissolve, 0, 1);
            thing.Alive?.Dissolve(left, _eye ?? default);
            if (left < 1)
                _dissolving[thing] = left;
            else
                _dissolving.Remove(thing);
        }

        _inTheWay.Clear();
        _eye = null;
    }

    // In a method of its own: with the predicates above, a local function would leave a closure in every frame.
    private void Search(Vector3 eye, Vector3 target, float radius, Predicate<PhysicsBody> isPassedOver)
    {
        var way = target - eye;
        var filter = new CastFilter(Movables, Unless: isPassedOver);
        while (physics.World.Queries.SphereCast(eye, radius, Vector3.Normalize(way), way.Length(), filter, out var hit) && hit.Body is { } body)
            _inTheWay.Add(ThingOf(body)!);
    }

    private static bool IsBetween(IBodiless thing, Vector3 eye, Vector3 target, float radius)
    {
        if (thing.Box is not var (low, high))
            return false;

        var from = thing.Transform.ToLocal(eye);
        var way = thing.Transform.ToLocal(target) - from;
        // The shares of the way at which it passes the two sides across each axis.
        Vector3 one = (low - new Vector3(radius) - from) / way,
            other = (high + new Vector3(radius) - from) / way,
            enters = Vector3.Min(one, other),
            leaves = Vector3.Max(one, other);
        return MathF.Max(MathF.Max(enters.X, enters.Y), MathF.Max(enters.Z, 0)) < MathF.Min(MathF.Min(leaves.X, leaves.Y), MathF.Min(leaves.Z, 1));
    }
}
