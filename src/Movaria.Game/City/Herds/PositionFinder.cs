/*
 * Finds places by trial: it draws random points in a box, drops each to the ground with a ray, and
 * keeps those with nothing overhead and enough distance to the places already kept.
 */
using Movaria.Physics.Bodies;

namespace Movaria.Game.City.Herds;

/// <summary>Finds places on free ground in an area.</summary>
public sealed class PositionFinder : Component
{
    /// <summary>
    /// Bounds the search where ground is scarce: 5 places get at most 150 attempts, and then the
    /// list comes back shorter than asked.
    /// </summary>
    private const int AttemptsForEach = 30;

    private const float Inside = 0.01f,
        Headroom = 6;

    [Inject]
    private PhysicsModule _physics;

    public required BoxCollider? AreaCollider { get; init; }

    /// <summary>Metres between two of the places.</summary>
    public float MinSpawnDistance { get; init; } = 1.5f;

    /// <summary>How far above or below a point the ground may be.</summary>
    public float NavMeshSampleRadius { get; init; } = 2;

    public List<Vector3> FindValidPositions(int numberOfPositions)
    {
        var positions = new List<Vector3>();
        if (AreaCollider is not { } area)
            return positions;

        var chance = Chance.Of("herds");
        for (int attempt = 0; attempt < numberOfPositions * AttemptsForEach && positions.Count < numberOfPositions; attempt++)
        {
            // Each share runs from -0.5 to 0.5, so multiplied by the size it reaches from one face
            // of the box to the other.
            var share = new Vector3(chance.NextSingle(), chance.NextSingle(), chance.NextSingle()) - new Vector3(0.5f);
            var point = Transform.ToWorld(area.Offset + area.Size * share);
            if (IsPointInsideCollider(area, point) && FreeGroundAt(point) is { } ground && positions.TrueForAll(IsApart))
                positions.Add(ground);

            bool IsApart(Vector3 other) => Vector3.Distance(other, ground) >= MinSpawnDistance;
        }

        return positions;
    }

    public bool IsPointInsideCollider(BoxCollider collider, Vector3 point)
    {
        // Negative on an axis where the point lies between the faces. With a size of 10, a local x
        // of 5.005 gives 0.005 and still counts as inside; 5.02 doesn't.
        var outside = Vector3.Abs(Transform.ToLocal(point) - collider.Offset) - collider.Size / 2;
        return Vector3.Max(outside, Vector3.Zero).Length() < Inside;
    }

    /// <summary>None where a tree or a house stands.</summary>
    private Vector3? FreeGroundAt(Vector3 point)
    {
        var above = point + Vector3.UnitY * NavMeshSampleRadius;
        // The second ray starts 6 above the ground and ends 0.1 short of it, so very low things
        // don't make a place unfit.
        return
            _physics.RayCast(above, -Vector3.UnitY, 2 * NavMeshSampleRadius, Layers.Roads, out var ground)
            && !_physics.RayCast(ground.Point + Vector3.UnitY * Headroom, -Vector3.UnitY, Headroom - 0.1f, Layers.Default | Layers.Props, out _)
            ? ground.Point
            : null;
    }
}
