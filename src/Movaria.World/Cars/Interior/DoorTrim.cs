using Movaria.Cars.Body;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Interior;

/// <summary>The inner face along the flank, padded above and below an arm rest. </summary>
public static class DoorTrim
{
    /// <param name="floor">Height of its lower edge.</param>
    public static MeshData Right(BodySurface surface, float from, float to, float hip, float floor)
    {
        var mesh = new MeshData();
        var upper = new List<Vector3[]>();
        var lower = new List<Vector3[]>();
        int steps = Math.Max(2, (int)((from - to) / 0.1f));
        for (int i = 0; i <= steps; i++)
        {
            float z = float.Lerp(from, to, i / (float)steps),
                belt = surface.Belt(z) + 0.018f,
                rest = hip + 0.2f;
            // An open car has no side above its belt line.
            float shoulder = surface.SideAt(belt - 0.07f, z).X - 0.06f;
            float At(float y, float inset) => MathF.Max(surface.SideAt(y, z).X, y > belt - 0.06f ? shoulder : 0f) - inset;
            float foot = MathF.Min(At(floor + 0.15f, 0.09f), At(floor, 0.06f)); // sills tuck in
            upper.Add([
                new(At(belt, 0.032f), belt, z),
                new(At(belt, 0.05f), belt - 0.004f, z),
                new(At(belt - 0.05f, 0.085f), belt - 0.05f, z),
                new(At(rest, 0.08f), rest + 0.05f, z),
            ]);
            lower.Add([
                new(At(rest, 0.08f), rest + 0.05f, z),
                new(At(rest, 0.15f), rest + 0.035f, z),
                new(At(rest, 0.155f), rest - 0.02f, z),
                new(At(rest - 0.1f, 0.1f), rest - 0.07f, z),
                new(foot, floor, z),
            ]);
        }

        upper = upper.ConvertAll(ring => Array.ConvertAll(ring, surface.KeptInside));
        new Shape().Loft(upper, closedRing: false).AddTo(mesh, "Interior", 40f);
        new Shape().Loft(lower, closedRing: false).AddTo(mesh, "Seat", 40f);
        // A coarser form would show as a row of teeth along the lower edge of the window.
        mesh.Kept = [.. Enumerable.Range(0, mesh.Positions.Count)];
        return mesh;
    }
}
