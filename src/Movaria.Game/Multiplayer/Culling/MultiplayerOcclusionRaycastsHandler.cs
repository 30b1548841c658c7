using Movaria.Physics.Queries;

namespace Movaria.Game.Multiplayer.Culling;

/// <summary>
/// Tells what a house hides: of eight rays from the eye to the corners of a box it has to stop seven at least. What is seen
/// through the gap between two houses isn't hidden by either.
/// </summary>
internal sealed class MultiplayerOcclusionRaycastsHandler(PhysicsModule physics)
{
    private const int RaysForEach = 8,
        FewestStopped = 7;

    /// <summary>Walls that are looked through on one ray; each house has two.</summary>
    private const int MaxHitResults = 6;

    private static readonly CastFilter Buildings = new(Layers.Default.Mask, MeshesOnly: true);

    /// <summary>Each house with the rays that it stops, one bit for each.</summary>
    private readonly List<(ushort House, byte Rays)> _houses = [];

    /// <param name="low">The corners of the box, in the space of its place.</param>
    public bool IsHidden(Vector3 eye, Transform place, Vector3 low, Vector3 high)
    {
        _houses.Clear();
        int most = 0;
        for (int ray = 0; ray < RaysForEach; ray++)
        {
            var corner = new Vector3((ray & 1) == 0 ? low.X : high.X, (ray & 2) == 0 ? high.Y : low.Y, (ray & 4) == 0 ? low.Z : high.Z);
            most = Math.Max(most, Follow(eye, place.ToWorld(corner), ray));
            // What stands in the open is found so after two rays.
            if (most + RaysForEach - 1 - ray < FewestStopped)
                return false;
        }

        return true;
    }

    /// <returns>How many rays one of the houses on this ray has stopped so far, at most.</returns>
    private int Follow(Vector3 eye, Vector3 corner, int ray)
    {
        const float behindTheWall = 0.05f;
        float distance = Vector3.Distance(eye, corner),
            gone = 0;
        var way = (corner - eye) / MathF.Max(distance, 0.001f);
        int most = 0;
        // Behind a house that has stopped all rays so far no better one is to be found.
        for (int wall = 0; wall < MaxHitResults && gone < distance && most <= ray; wall++)
        {
            if (!physics.World.Queries.RayCast(eye + way * gone, way, distance - gone, Buildings, out var hit))
                break;

            gone += hit.Distance + behindTheWall;
            // Fences, barriers and bridges belong to no house.
            if (hit.Part > 0)
                most = Math.Max(most, Mark(hit.Part, ray));
        }

        return most;
    }

    private int Mark(ushort house, int ray)
    {
        byte rays = (byte)(1 << ray);
        int at = 0;
        while (at < _houses.Count && _houses[at].House != house)
            at++;
        if (at == _houses.Count)
            _houses.Add((house, rays));
        else
            _houses[at] = (house, rays |= _houses[at].Rays);
        return BitOperations.PopCount(rays);
    }
}
