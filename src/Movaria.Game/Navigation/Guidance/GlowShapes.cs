using Movaria.Rendering;
using Movaria.Rendering.Materials;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.Navigation.Guidance;

/// <summary>What is painted on the road in light. All of it lies around the origin and points along Z.</summary>
public static class GlowShapes
{
    /// <summary>The material of what lies on the road, and of what rises above it to be seen from afar.</summary>
    public const string Slot = "RoadGlow",
        BeaconSlot = "RoadBeacon";

    // Clear of the road's paint and of its camber.
    private const float Lift = 0.04f,
        Line = 0.13f;

    public static void Define(Renderer renderer)
    {
        var colour = Colour.Hex((int)(uint)Palette.Signal);
        var glow = new Material(Slot)
        {
            Albedo = colour * 0.35f,
            Emission = colour * 0.85f,
            Roughness = 1,
            Pass = DrawPass.TopDecal,
        };
        renderer.Define(glow);
        renderer.Define(glow with { Name = BeaconSlot });
    }

    /// <summary>A piece of a soft ribbon with an arrow on it. From a driver's low eye, arrows alone are slivers.</summary>
    public static MeshData Trail(float length)
    {
        var mesh = new MeshData();
        foreach (float x in (float[])[-0.75f, 0.75f])
            AddQuad(mesh, [Vector3.Zero, new(0, 0, length), new(x, 0, length), new(x, 0, 0)], 0.45f, 0.08f);
        AddChevron(mesh, length / 2, 0.7f);
        return mesh;
    }

    /// <summary>A place to stand in: an outline from which light rises, and an arrow for the way to face.</summary>
    public static MeshData Box(float width, float length, float height)
    {
        var mesh = new MeshData();
        float x = width / 2,
            z = length / 2;
        AddPatch(mesh, -x, -z, x, z, 0.1f);
        AddPatch(mesh, -x - Line, -z - Line, x + Line, -z, 1);
        AddPatch(mesh, -x - Line, z, x + Line, z + Line, 1);
        AddPatch(mesh, -x - Line, -z, -x, z, 1);
        AddPatch(mesh, x, -z, x + Line, z, 1);
        Vector3[] corners = [new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z)];
        for (int i = 0; i < corners.Length; i++)
        {
            AddCurtain(mesh, corners[i], corners[(i + 1) % corners.Length], height);
            AddPost(mesh, corners[i], 2 * height);
        }

        AddChevron(mesh, z - 1.1f, 0.6f);
        return mesh;
    }

    /// <summary>A chequered line across the lane, with a curtain of light that is seen from afar.</summary>
    public static MeshData FinishLine(float width)
    {
        const int Columns = 8,
            Rows = 3;
        var mesh = new MeshData();
        float side = width / Columns;
        for (int column = 0; column < Columns; column++)
        {
            for (int row = column % 2; row < Rows; row += 2)
                AddPatch(mesh, column * side - width / 2, row * side, (column + 1) * side - width / 2, (row + 1) * side, 1);
        }

        AddCurtain(mesh, new(-width / 2, 0, 0), new(width / 2, 0, 0), 3.5f);
        foreach (float x in (float[])[-width / 2, width / 2])
            AddPost(mesh, new(x, 0, 0), 8);
        return mesh;
    }

    /// <summary>A chequered banner between two posts. It hangs over the lorries, so that who is fast sees it long before the line.</summary>
    public static MeshData FinishGate(float left, float right)
    {
        const float Foot = 5.2f,
            Square = 1.3f,
            Post = 0.45f;
        const int Rows = 2;
        var mesh = new MeshData();
        int columns = (int)MathF.Round((right - left) / Square);
        float side = (right - left) / columns;
        for (int column = 0; column < columns; column++)
        {
            for (int row = 0; row < Rows; row++)
                AddSheet(mesh, left + column * side, Foot + row * side, side, side, isLit: (column + row) % 2 == 0);
        }

        AddSheet(mesh, left - Post, 0, Post, Foot + Rows * side);
        AddSheet(mesh, right, 0, Post, Foot + Rows * side);
        return mesh;
    }

    // By day light alone is lost against the sky, and a dark square beside it isn't.
    private static void AddSheet(MeshData mesh, float x, float y, float width, float height, bool isLit = true) =>
        AddQuad(
            mesh,
            [new(x, y, 0), new(x + width, y, 0), new(x + width, y + height, 0), new(x, y + height, 0)],
            1,
            1,
            BeaconSlot,
            light: isLit ? 1 : 0
        );

    private static void AddPost(MeshData mesh, Vector3 foot, float height) =>
        AddCurtain(mesh, foot - Vector3.UnitX * Line / 2, foot + Vector3.UnitX * Line / 2, height, opacity: 1);

    private static void AddChevron(MeshData mesh, float z, float size)
    {
        foreach (float x in (float[])[-size, size])
            AddQuad(mesh, [new(x, 0, z - size), new(x, 0, z - size * 0.1f), new(0, 0, z + size * 1.3f), new(0, 0, z + size * 0.4f)], 1, 1);
    }

    private static void AddPatch(MeshData mesh, float left, float back, float right, float front, float opacity) =>
        AddQuad(mesh, [new(left, 0, back), new(right, 0, back), new(right, 0, front), new(left, 0, front)], opacity, opacity);

    // In two bands, so that the light thins out quickly at first.
    private static void AddCurtain(MeshData mesh, Vector3 from, Vector3 to, float height, float opacity = 0.6f)
    {
        Vector3 low = Vector3.UnitY * height * 0.35f,
            high = Vector3.UnitY * height;
        AddQuad(mesh, [from, to, to + low, from + low], opacity, opacity * 0.3f, BeaconSlot);
        AddQuad(mesh, [from + low, to + low, to + high, from + high], opacity * 0.3f, 0, BeaconSlot);
    }

    private static void AddQuad(
        MeshData mesh,
        ReadOnlySpan<Vector3> corners,
        float firstOpacity,
        float lastOpacity,
        string slot = Slot,
        float light = 1
    )
    {
        int first = mesh.Positions.Count;
        for (int i = 0; i < corners.Length; i++)
        {
            mesh.AddVertex(corners[i] + Vector3.UnitY * Lift, Vector3.UnitY);
            mesh.Colors.Add(new Vector4(light, light, light, i < 2 ? firstOpacity : lastOpacity));
        }

        mesh.Part(slot).Indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }
}
