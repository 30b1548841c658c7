using Movaria.Cars.Body;
using Movaria.Cars.Design;
using Movaria.Cars.Heavy;
using Movaria.Rendering.Meshes;

namespace Movaria.Cars.Parts;

/// <summary>The small parts on the skin: mirrors, handles, plates, exhausts, badges.</summary>
public sealed class Fittings(CarDesign car, BodySurface surface)
{
    private readonly Proportions _size = car.Size;

    /// <summary>The right one.</summary>
    public MeshData Mirror(Detail detail)
    {
        var right = new MeshData();
        float z = car.Doors.Front - 0.16f;
        float y = surface.Belt(z) + 0.075f;
        var foot = surface.SideAt(surface.Belt(z) + 0.012f, z);
        float scale = car.Parts.Mirrors == "slim" ? 0.86f : 1f;
        var rings = new List<Vector3[]>();
        var (steps, sides) = detail == Detail.Full ? (10, 16) : (5, 8);
        for (int i = 0; i <= steps; i++)
        {
            // Sizes swell quickly from the inner end and close round at the outer end, but hide the corners of the glass from the front.
            float t = i / (float)steps,
                s = MathF.Sqrt(MathF.Max(0f, 1f - MathF.Pow(2f * t - 1f, 6f)));
            float half = MathF.Max(0.004f, 0.064f * s * (1f - 0.12f * t)) * scale,
                depth = MathF.Max(0.004f, 0.075f * s * (1f - 0.25f * t)) * scale;
            var ring = new Vector3[sides];
            for (int k = 0; k < sides; k++)
            {
                float a = k * MathF.Tau / sides;
                float c = MathF.Cos(a),
                    n = MathF.Sin(a);
                float dz = c > 0f ? MathF.Sqrt(c) * depth * 1.15f : -0.028f * s * MathF.Pow(-c, 0.25f);
                ring[k] = new Vector3(
                    foot.X + 0.045f + t * 0.2f * scale,
                    y + MathF.Sign(n) * MathF.Pow(MathF.Abs(n), 0.75f) * half,
                    z + dz - t * 0.03f
                );
            }

            rings.Add(ring);
        }

        if (car.Parts.Mirrors == "camera")
        {
            // A camera on a stalk; its picture is shown inside.
            Solids.Tube(
                right,
                "PlasticGloss",
                [foot - new Vector3(0.03f, 0f, 0f), foot + new Vector3(0.08f, 0.045f, -0.01f), foot + new Vector3(0.17f, 0.055f, -0.03f)],
                0.05f,
                0.024f,
                10
            );
            Solids.Box(right, "PlasticGloss", foot + new Vector3(0.185f, 0.055f, -0.035f), new Vector3(0.05f, 0.036f, 0.09f), 0.015f);
            return right;
        }

        string cover = car.Parts.Mirrors switch
        {
            "chrome" => "Chrome",
            "carbon" => "Carbon",
            _ => "BodyPaint",
        };
        new Shape().Loft(rings, capStart: true, capEnd: true).AddTo(right, cover, 55f);
        var glass = Matrix4x4.CreateRotationY(0.12f) * Matrix4x4.CreateTranslation(foot.X + 0.145f * scale, y, z - 0.0425f);
        Solids.Box(right, "PlasticGloss", glass, new Vector3(0.172f, 0.098f, 0.012f) * scale, detail == Detail.Full ? 0.005f : 0f);
        MirrorGlass.Add(right, MirrorGlass.Right, Matrix4x4.CreateTranslation(0f, 0f, -0.0075f) * glass, new Vector2(0.163f, 0.09f) * scale);
        Solids.Box(right, "Indicator", new Vector3(foot.X + 0.14f, y - 0.012f, z + 0.072f * scale), new Vector3(0.09f, 0.016f, 0.012f), 0.004f);
        Solids.Tube(
            right,
            "PlasticGloss",
            [foot - new Vector3(0.03f, 0f, 0f), foot + new Vector3(0.03f, 0.015f, 0f), new(foot.X + 0.085f, y - 0.035f, z + 0.01f)],
            0.06f,
            0.022f,
            10
        );
        return right;
    }

    /// <summary>On both sides, near the doors' rear edges.</summary>
    public MeshData Handles(Detail detail)
    {
        var right = new MeshData();
        var (_, post, rear) = car.Doors;
        foreach (float z in (ReadOnlySpan<float>)(rear < post ? [post + 0.15f, rear + 0.24f] : [post + 0.15f]))
        {
            // Below the glass, also where the crease runs high.
            var point = surface.SideAt(MathF.Min(surface.Crease(z) + 0.035f, surface.Belt(z) - 0.045f), z);
            var place = Facing(point, surface.Normal(point), Vector3.UnitZ);
            // What is seen of it below the handle is a pixel high from the usual distance: any thinner, and it would be a row of dots.
            Solids.Box(right, "Gap", Matrix4x4.CreateTranslation(0f, -0.014f, 0f) * place, new Vector3(0.17f, 0.04f, 0.004f), 0f);
            Solids.Box(
                right,
                "BodyPaint",
                Matrix4x4.CreateTranslation(0f, 0.005f, 0.014f) * place,
                new Vector3(0.19f, 0.024f, 0.016f),
                detail == Detail.Full ? 0.008f : 0f
            );
        }

        return right.BothSides().LieOnTop(keepsShape: detail == Detail.Full);
    }

    /// <summary>A plate with its own texture coordinates from 0 to 1, for the number.</summary>
    public MeshData Plates(out Vector3 rear)
    {
        var mesh = new MeshData();
        // A chrome blade leaves room below it.
        float frontY = car.Parts.FrontBumper == "classic" ? _size.Clearance + 0.08f : MathF.Min(_size.Clearance + 0.235f, car.Side.Nose - 0.19f);
        if (car.Side.Cabin && car.Front.Grille is { } grille)
            frontY = MathF.Min(frontY, MathF.Max(new GrilleOutline(grille, car.Side.Nose).Bottom - 0.085f, _size.Clearance + 0.12f));
        var front = surface.FrontAt(0f, frontY);
        Plate(mesh, front + new Vector3(0f, 0f, 0.008f), Vector3.Normalize(surface.Normal(front) with { Y = 0f }));
        float rearY = PanelFinish.PlateHeight(car);
        bool isOnFrame = car.Category == "truck";
        rear = isOnFrame ? new Vector3(0f, LorryParts.RearBarHeight, car.RearEnd - 0.03f) : surface.RearAt(0f, rearY);
        Plate(mesh, rear + new Vector3(0f, 0f, car.Side.Cabin ? 0.006f : -0.008f), isOnFrame ? -Vector3.UnitZ : surface.Normal(rear));
        return mesh.LieOnTop();
    }

    private static void Plate(MeshData mesh, Vector3 centre, Vector3 normal)
    {
        var place = Facing(centre, normal, Vector3.Cross(Vector3.UnitY, normal));
        // From the following camera a pixel is a centimetre wide. Were the rim any thinner, it would be a row of dashes.
        Solids.Box(mesh, "PlasticBlack", Matrix4x4.CreateTranslation(0f, -0.005f, 0f) * place, new Vector3(0.55f, 0.15f, 0.008f), 0.003f);
        // Far from the middle of the map, depths are only right to some millimetres: any closer to the rim, it would show black patches.
        var indices = mesh.Part("Plate").Indices;
        int first = mesh.Positions.Count;
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-1f, -1f), (1f, -1f), (1f, 1f), (-1f, 1f)])
            mesh.AddVertex(Vector3.Transform(new Vector3(x * 0.26f, y * 0.055f, 0.0095f), place), normal, new Vector2(0.5f - x / 2f, 0.5f - y / 2f));

        indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
    }

    /// <summary>The make's sign on both faces; some write their name across the tail instead.</summary>
    public MeshData Badges(Detail detail)
    {
        var mesh = new MeshData();
        float nose = car.Side.Nose - (car.Front.Grille is { } grille ? grille.Below + MathF.Min(0.06f, grille.Height / 2f) : 0.05f);
        // On a strip of light it would be a few dark dots.
        if (car.Front.Lamp.Bar)
            nose = car.Side.Nose - 0.01f;
        else if (car.Front.Band > 0f)
            nose = car.Side.Nose - car.Front.Lamp.Below - car.Front.Lamp.Height / 2f;

        Place(surface.FrontAt(0f, nose), car.Front.Grille == null ? 0.032f : 0.044f);
        if (!car.Rear.Lettering)
        {
            // Twin doors meet in the middle.
            Place(surface.RearAt(car.Windows.Panelled ? 0.36f : 0f, car.Side.Tail - (car.Rear.LowPlate ? 0.13f : 0.085f)), 0.036f);
            return mesh.LieOnTop(keepsShape: detail == Detail.Full);
        }

        float y = car.Side.Tail - (car.Rear.Lamp.Bar ? car.Rear.Lamp.Below + car.Rear.Lamp.Height + 0.05f : 0.13f),
            width = 0.082f;
        y = MathF.Max(y, PanelLines.RearLine(car) + 0.045f);
        bool hasRoomAbovePlate = MathF.Abs(y - PanelFinish.PlateHeight(car)) > 0.1f;
        var letters = new MeshData();
        for (int i = 0; hasRoomAbovePlate && i < car.Make.Length; i++)
        {
            float x = (i - (car.Make.Length - 1) / 2f) * width;
            var point = surface.RearAt(MathF.Abs(x), y) with { X = x };
            var normal = surface.Normal(point with { X = MathF.Abs(x) });
            normal.X *= x < 0f ? -1f : 1f;
            // Seen from behind, the first letter stands on the left: towards -X, as the viewer looks along +Z.
            Lettering.Add(letters, car.Make[i], Facing(point + normal * 0.004f, normal, Vector3.UnitX), 0.05f);
        }

        mesh.Append(letters.VanishAfar());
        return mesh.LieOnTop(keepsShape: detail == Detail.Full);

        void Place(Vector3 point, float radius)
        {
            var normal = surface.Normal(point);
            var place = Facing(point, normal, Vector3.Cross(Vector3.UnitY, normal));
            Badge.Add(mesh, car.Front.Badge, place, radius, detail == Detail.Full ? 32 : 10);
            // From the next car its strokes are thinner than a pixel. On dark paint, only a few white dots would be left of them.
            if (detail != Detail.Full)
                Badge.Disc(mesh, place, radius, 10);
        }
    }

    public MeshData Exhaust(out List<Vector3> outlets)
    {
        outlets = [];
        var mesh = new MeshData();
        float y = _size.Clearance + 0.1f;
        if (car.Parts.Exhaust == "side")
        {
            foreach (float side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                float from = _size.FrontAxle - _size.WheelRadius - 0.15f,
                    to = _size.RearAxle + _size.WheelRadius + 0.2f,
                    x = surface.SideAt(_size.Clearance + 0.07f, 0f).X + 0.02f;
                Vector3 At(float z, float inward) => new(side * (x - inward), _size.Clearance + 0.045f, z);
                Solids.Tube(
                    mesh,
                    "Chrome",
                    [At(from, 0.12f), At(from - 0.12f, 0.02f), At(from - 0.25f, 0f), At(to + 0.1f, 0f), At(to, -0.03f)],
                    0.085f,
                    0.085f,
                    16
                );
                outlets.Add(At(to, -0.03f));
            }

            return mesh;
        }

        (float X, float Up)[] places = car.Parts.Exhaust switch
        {
            "none" => [],
            "single" => [(0.52f, 0f)],
            "quad" => [(0.47f, 0f), (0.59f, 0f), (-0.47f, 0f), (-0.59f, 0f)],
            "centre" => [(0.07f, 0f), (-0.07f, 0f)],
            "trio" => [(0.1f, 0f), (-0.1f, 0f), (0f, 0.05f)],
            "high" => [(0.4f, 0.26f), (-0.4f, 0.26f)],
            _ => [(0.54f, 0f), (-0.54f, 0f)],
        };
        float radius = car.Parts.Exhaust switch
        {
            "quad" or "single" or "trio" => 0.04f,
            "high" => 0.06f,
            "cannon" => 0.062f,
            _ => 0.046f,
        };
        // "slot" and "oval" are the same pipe, flattened.
        var flatten = car.Parts.Exhaust switch
        {
            "oval" => new Vector3(1.35f, 0.85f, 1f),
            "slot" => new Vector3(1.9f, 0.62f, 1f),
            _ => Vector3.One,
        };
        var rise = new TailRise(car);
        foreach (var (x, up) in places)
        {
            var end = rise.At(surface.RearAt(MathF.Abs(x), y + up) with { X = x } - new Vector3(0f, 0f, 0.018f));
            outlets.Add(end);
            var place = Matrix4x4.CreateRotationY(MathF.PI / 2f) * Matrix4x4.CreateScale(flatten) * Matrix4x4.CreateTranslation(end);
            Solids.Lathe(
                mesh,
                "Chrome",
                place,
                [new(-0.05f, radius * 0.86f), new(-0.002f, radius * 0.88f), new(0f, radius * 0.94f), new(-0.004f, radius), new(-0.2f, radius)],
                24,
                50f
            );
            Solids.Lathe(mesh, "ExhaustThroat", place, [new(-0.008f, 0f), new(-0.008f, radius * 0.9f)], 24);
        }

        return mesh;
    }

    /// <summary>Slats over the engine of a mid-engined car. Glossy ones would glitter in single pixels, seen from the front.</summary>
    public MeshData Louvres()
    {
        var mesh = new MeshData();
        if (car.Windows.RearGlass)
            return mesh;

        float from = _size.RearAxle + car.Side.RoofRearAheadAxle - 0.28f,
            to = _size.RearAxle - car.Side.ScreenFootBehindAxle * 0.55f;
        Vector3[] Across(float place, float wider, float lift)
        {
            float z = float.Lerp(from, to, place),
                half = float.Lerp(0.40f, 0.46f, place) + wider;
            return
            [
                .. Enumerable
                    .Range(0, 11)
                    .Select(i => (i / 5f - 1f) * half)
                    .Select(x => surface.TopAt(x, z - 0.12f * (x * x)) + new Vector3(0f, lift, 0f)),
            ];
        }

        for (int i = 0; i < 6; i++)
            Solids.Tube(mesh, "PlasticBlack", Across(i / 5f, 0f, car.Side.Open ? 0.018f : 0.008f), 0.11f, 0.018f, 8);
        // Others have a dark cover there. On paint, the slats would be a heap of dashes.
        if (car.Side.Open)
            new Shape()
                .Loft([.. Enumerable.Range(0, 12).Select(i => Across(1.1f - i * 1.2f / 11f, 0.04f, 0.012f))], closedRing: false)
                .AddTo(mesh, "PlasticGloss", 60f);

        return mesh.LieOnTop(keepsShape: true);
    }

    /// <summary>Axes for a flat part: local Z along the normal, local X along the hint.</summary>
    public static Matrix4x4 Facing(Vector3 at, Vector3 normal, Vector3 along)
    {
        var z = Vector3.Normalize(normal);
        var x = Vector3.Normalize(along - z * Vector3.Dot(along, z));
        var y = Vector3.Cross(z, x);
        if (y.Y < 0f)
            (x, y) = (-x, -y);

        return new Matrix4x4(x.X, x.Y, x.Z, 0f, y.X, y.Y, y.Z, 0f, z.X, z.Y, z.Z, 0f, at.X, at.Y, at.Z, 1f);
    }
}
