using Movaria.Modelling;
using Movaria.Rendering.Meshes;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>
/// The studio's hall: a backdrop that runs from the floor into the wall without an edge, soft lamps hung from trusses,
/// and tubes of light behind the car.
/// </summary>
internal static class HallModel
{
    public const float LampHeight = 5.1f;

    /// <summary>
    /// A soft lamp fades towards its edge, in so many steps; "StudioSoftBox0" is the darkest. Paint would show every unevenness of a
    /// door in the mirror image of a hard edge.
    /// </summary>
    public const int SoftSteps = 20;

    /// <summary>Degrees round the car from its front: what the camera sees behind it at first.</summary>
    public const float Behind = 218;

    private const float HalfWidth = 12,
        HalfLength = 11.5f,
        Sweep = 2.6f,
        Height = 8.5f,
        // The backdrop comes out of the floor at an angle: if it ran out along the floor, the mirror would show a gap.
        FloorEnd = Sweep - 1.2f,
        BackdropFoot = -0.15f;

    private static readonly Vector3 Middle = new(0, 1.2f, 0);

    /// <summary>Can be made on any thread.</summary>
    public static StudioModel Make() =>
        StudioModel.Make(Floor, "StudioMirror", "StudioMatt", new PackedModel(Hall()), new PackedModel(Lamps()), new PackedModel(Arch()));

    /// <param name="around">Degrees round the car from its front.</param>
    /// <param name="before">Metres in front of the wall.</param>
    public static Vector3 OnBackdrop(float around, float before, float height)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(around));
        // A square with round corners.
        var wall = new Vector3(MathF.CopySign(MathF.Sqrt(MathF.Abs(sin)), sin), 0, MathF.CopySign(MathF.Sqrt(MathF.Abs(cos)), cos));
        return wall * new Vector3(HalfWidth - before, 0, HalfLength - before) + Vector3.UnitY * height;
    }

    private static MeshData Floor(string material)
    {
        var mesh = new MeshBuilder();
        for (int around = 0; around < 360; around += 3)
            mesh.Triangle(material, Vector3.Zero, OnBackdrop(around, FloorEnd, 0), OnBackdrop(around + 3, FloorEnd, 0));
        return mesh.Mesh;
    }

    private static MeshData Hall()
    {
        var mesh = new MeshBuilder();
        Backdrop(mesh);
        for (int around = 0; around < 360; around += 3)
            mesh.Triangle("StudioBlack", Vector3.UnitY * Height, OnBackdrop(around + 3, 0, Height), OnBackdrop(around, 0, Height));
        foreach (float x in (ReadOnlySpan<float>)[-5.2f, 5.2f])
            Truss(mesh, new(x, 6.4f, -9), new(x, 6.4f, 9));
        foreach (float z in (ReadOnlySpan<float>)[-5.6f, 0, 5.6f])
        {
            Truss(mesh, new(-9, 6.8f, z), new(9, 6.8f, z));
            for (float x = -8; x <= 8; x += 2.6f)
                Spotlight(mesh, new(x, 6.5f, z));
        }

        foreach (var corner in (ReadOnlySpan<Vector3>)[new(-1.6f, 0, -3.4f), new(1.6f, 0, -3.4f), new(-1.6f, 0, 3.4f), new(1.6f, 0, 3.4f)])
            mesh.Tube("StudioSteel", corner with { Y = LampHeight }, corner with { Y = 6.8f }, 0.012f, 0.012f, 4, cap: false);
        return mesh.Mesh;
    }

    private static void Backdrop(MeshBuilder mesh)
    {
        const int Rows = 14,
            Columns = 120;
        var indices = mesh.Mesh.Part("StudioCove").Indices;
        for (int row = 0; row <= Rows; row++)
        {
            for (int column = 0; column <= Columns; column++)
            {
                float around = column * 360f / Columns;
                var here = At(around, row);
                var up = At(around, row + 0.1f) - At(around, row - 0.1f);
                var along = At(around + 1, row) - At(around - 1, row);
                mesh.Vertex(here, Vector3.Normalize(Vector3.Cross(up, along)), default);
                if (row == Rows || column == Columns)
                    continue;
                int first = row * (Columns + 1) + column,
                    above = first + Columns + 1;
                indices.AddRange([first, above, above + 1, first, above + 1, first + 1]);
            }
        }

        static Vector3 At(float around, float row)
        {
            // Ten rows make the curve, the others go straight up.
            float turn = Math.Clamp(row / 10, 0, 1) * MathF.PI / 2,
                rise = Sweep * (1 - MathF.Cos(turn)) + MathF.Max(row - 10, 0) / 4 * (Height - Sweep);
            return OnBackdrop(around, Sweep * (1 - MathF.Sin(turn)) + MathF.Min(row, 0) * -0.3f, rise + BackdropFoot);
        }
    }

    private static void Truss(MeshBuilder mesh, Vector3 from, Vector3 to)
    {
        const float Bay = 0.75f,
            Radius = 0.022f;
        var way = Vector3.Normalize(to - from);
        var side = Vector3.Cross(Vector3.UnitY, way) * 0.17f;
        Vector3[] chords = [side, -side, Vector3.UnitY * -0.3f];
        foreach (var chord in chords)
            mesh.Tube("StudioSteel", from + chord, to + chord, Radius, Radius, 6);
        int bays = (int)(Vector3.Distance(from, to) / Bay);
        for (int i = 0; i < bays; i++)
        for (int chord = 0; chord < 3; chord++)
            mesh.Tube(
                "StudioSteel",
                from + way * (i * Bay) + chords[chord],
                from + way * ((i + 1) * Bay) + chords[(chord + 1) % 3],
                0.011f,
                0.011f,
                4,
                cap: false
            );
    }

    private static void Spotlight(MeshBuilder mesh, Vector3 hook)
    {
        var down = Vector3.Normalize(Middle - hook + Vector3.UnitY * 2);
        mesh.Tube("StudioBlack", hook, hook + Vector3.UnitY * -0.18f, 0.02f, 0.02f, 5);
        mesh.Tube("StudioBlack", hook + Vector3.UnitY * -0.18f, hook + Vector3.UnitY * -0.18f + down * 0.42f, 0.08f, 0.12f, 12);
    }

    private static MeshData Lamps()
    {
        var mesh = new MeshBuilder();
        // One large lamp over the car, and a line on either side of it, along the shoulders.
        SoftBox(mesh, new(0, LampHeight, 0.1f), Vector3.UnitX * 1.7f, Vector3.UnitZ * 3.8f);
        foreach (float x in (ReadOnlySpan<float>)[-3.1f, 3.1f])
            Panel(mesh, "StudioStrip", new(x, LampHeight - 0.1f, 0), Vector3.UnitX * 0.1f, Vector3.UnitZ * 4.4f);

        // Upright ones around it are what its flanks mirror, the last of them when it is seen from where the camera begins.
        foreach (
            var (around, halfWidth, low, high, steps) in (ReadOnlySpan<(float, float, float, float, int)>)
                [(2, 2.6f, 1, 3.1f, 15), (82, 3.2f, 1.1f, 3.2f, 15), (300, 2.4f, 1.1f, 3.1f, 15), (138, 4, 0.1f, 4, 10)]
        )
            Standing(mesh, around, halfWidth, low, high, steps);

        return mesh.Mesh;
    }

    /// <summary>Tubes of light behind the car.</summary>
    private static MeshData Arch()
    {
        var mesh = new MeshBuilder();
        for (int i = -7; i <= 7; i++)
        {
            float height = 3.9f - 2.6f * MathF.Pow(MathF.Abs(i) / 7f, 1.6f);
            var foot = OnBackdrop(Behind + i * 5.2f, 2.45f, 0);
            mesh.Tube(Math.Abs(i) > 4 ? "StudioAmberTube" : "StudioTube", foot, foot + Vector3.UnitY * height, 0.022f, 0.022f, 10);
        }

        return mesh.Mesh;
    }

    private static void Standing(MeshBuilder mesh, float around, float halfWidth, float low, float high, int steps)
    {
        var middle = OnBackdrop(around, 1.1f, (low + high) / 2);
        var back = Vector3.Normalize((middle - Middle) with { Y = 0 });
        var right = Vector3.Cross(Vector3.UnitY, back) * halfWidth;
        SoftBox(mesh, middle, right, Vector3.UnitY * (high - low) / 2, steps);
        foreach (float side in (ReadOnlySpan<float>)[-0.7f, 0.7f])
        {
            var foot = middle + right * side + back * 0.18f;
            mesh.Tube("StudioSteel", foot with { Y = 0.02f }, foot, 0.025f, 0.02f, 8);
        }
    }

    /// <param name="steps">Fewer leave out the brightest.</param>
    private static void SoftBox(MeshBuilder mesh, Vector3 middle, Vector3 right, Vector3 up, int steps = SoftSteps)
    {
        float edge = MathF.Min(right.Length(), up.Length()) * 0.85f / steps;
        var forwards = Vector3.Normalize(Middle - middle) * 0.004f;
        for (int step = 0; step < steps; step++)
            Panel(
                mesh,
                $"StudioSoftBox{step}",
                middle + forwards * step,
                right * (1 - edge * step / right.Length()),
                up * (1 - edge * step / up.Length()),
                hasFrame: step == 0
            );
    }

    /// <summary>A glowing face in a black frame. It shines away from <c>right x up</c>.</summary>
    private static void Panel(MeshBuilder mesh, string material, Vector3 middle, Vector3 right, Vector3 up, bool hasFrame = true)
    {
        var back = Vector3.Normalize(Vector3.Cross(right, up));
        if (Vector3.Dot(back, middle - Middle) < 0)
            back = -back;
        Vector3[] corners = [-right - up, -right + up, right + up, right - up];
        Face(material, middle, 1, -back);
        if (!hasFrame)
            return;
        Face("StudioBlack", middle + back * 0.12f, 1.04f, back);
        for (int i = 0; i < 4; i++)
        {
            Vector3 a = middle + corners[i] * 1.02f - back * 0.05f,
                b = middle + corners[(i + 1) % 4] * 1.02f - back * 0.05f;
            mesh.Tube("StudioBlack", a, b, 0.035f, 0.035f, 6);
        }

        void Face(string name, Vector3 at, float scale, Vector3 towards)
        {
            var (a, b, c, d) = (at + corners[0] * scale, at + corners[1] * scale, at + corners[2] * scale, at + corners[3] * scale);
            if (Vector3.Dot(Vector3.Cross(b - a, c - a), towards) > 0)
                mesh.Quad(name, a, b, c, d);
            else
                mesh.Quad(name, a, d, c, b);
        }
    }
}
