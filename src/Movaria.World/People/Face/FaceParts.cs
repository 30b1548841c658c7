using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Figure;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Face;

/// <summary>Crisp pieces that the clay cannot hold: eyes, lids, lashes, brows, lips, the inside of the mouth.</summary>
internal sealed class FaceParts(BodyPlan plan, FaceShape face, Field head, Grips grips)
{
    private const float Degree = MathF.PI / 180;

    private readonly SkinnedMesh _mesh = new();
    private readonly float _radius = FaceLayout.EyeRadius(plan.Shape);
    private readonly bool _female = plan.Shape.Type == BodyType.Female;

    public SkinnedMesh Build(bool simple = false)
    {
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            Eye(side, simple);
            Lids(side, simple);
            Brow(side, simple);
        }
        Lips(simple);
        if (!simple)
            Nostrils();
        return _mesh;
    }

    /// <summary>A point on the face in front of the given place, lifted a little.</summary>
    private (Vector3 Point, Vector3 Normal) OnFace(float x, float y, float lift)
    {
        var p = new Vector3(x, y, .13f);
        for (var i = 0; i < 40; i++)
        {
            var d = head.At(p);
            if (d < .00005f)
                break;
            p.Z -= d * .8f;
        }
        var n = Vector3.Normalize(head.Gradient(p, .001f));
        return (p + n * lift, n);
    }

    private void Eye(Side side, bool simple)
    {
        var grip = Grip.To((int)Bone.LeftEye.On(side));
        var centre = FaceLayout.Eye(plan.Shape, side == Side.Right ? 1 : -1);
        var turns = simple ? 8 : 20;
        float iris = _female ? 32.5f : 30.5f;
        // Rings from the pupil outwards; colours change between rings that share a place.
        Ring[] rings =
        [
            new("Pupil", 0, 1, 13.5f, 1),
            new("Iris", 13.5f, .62f, 20, 1.15f),
            new("Iris", 20, 1.15f, iris - 4.5f, .85f),
            new("Iris", iris - 4.5f, .85f, iris, .22f),
            new("Eye", iris, .80f, iris + 3, 1),
            new("Eye", iris + 3, 1, 62, 1),
            new("Eye", 62, 1, 100, .8f),
        ];
        foreach (var ring in rings)
        {
            Grid(ring.Slot, turns, 1, (u, v) =>
            {
                float a = u * MathF.Tau,
                    b = (ring.From + (ring.To - ring.From) * v) * Degree;
                var n = new Vector3(MathF.Sin(b) * MathF.Cos(a), MathF.Sin(b) * MathF.Sin(a), MathF.Cos(b));
                // The lid above throws a shade on the ball; the iris is lighter at its bottom, as if lit through.
                var shade = ring.Inner + (ring.Outer - ring.Inner) * v;
                shade *= 1 - Smooth(.10f, .55f, n.Y) * .62f;
                if (ring.Slot == "Iris")
                    shade *= 1 - n.Y * 1.1f;
                return (centre + n * _radius, n, shade, grip);
            });
        }
        // A painted reflection keeps the eyes alive in any light.
        Glint(centre, new Vector3(-.20f, .24f, 1), 6.5f, grip);
        Glint(centre, new Vector3(.17f, -.20f, 1), 3f, grip);
    }

    private readonly record struct Ring(string Slot, float From, float Inner, float To, float Outer);

    private void Glint(Vector3 centre, Vector3 toward, float size, Grip grip)
    {
        var turn = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(toward.X, toward.Z), -MathF.Asin(Vector3.Normalize(toward).Y), 0);
        Grid("Glint", 10, 1, (u, v) =>
        {
            float a = u * MathF.Tau,
                b = size * v * Degree;
            var n = Vector3.Transform(new Vector3(MathF.Sin(b) * MathF.Cos(a), MathF.Sin(b) * MathF.Sin(a), MathF.Cos(b)), turn);
            return (centre + n * (_radius + .00025f), n, 1, grip);
        });
    }

    /// <summary>Elevation of a lid's edge in degrees; t runs from the inner to the outer corner.</summary>
    private float Edge(float t, bool upper)
    {
        var corner = -2.5f + (t + 1) * (_female ? 4.6f : 3.0f);
        var peak =
            upper ? (_female ? 24.5f : 18.5f)
            : _female ? -25f
            : -23f;
        var lean = upper ? .10f : -.14f; // highest towards the nose, lowest towards the ear
        return corner + (peak - corner) * (1 - MathF.Pow(MathF.Abs(t + lean * (1 - t * t)), 2.3f));
    }

    private void Lids(Side side, bool simple)
    {
        var centre = FaceLayout.Eye(plan.Shape, side == Side.Right ? 1 : -1);
        float s = side == Side.Right ? 1 : -1,
            half = 56;
        var steps = simple ? 6 : 18;
        Grip upper = Grip.To((int)Bone.LeftLid.On(side)),
            lower = Grip.To((int)Bone.Head);
        (Vector3, Vector3) On(float t, float elevation, float lift)
        {
            float a = (t * half + 4) * s * Degree,
                e = elevation * Degree;
            var n = new Vector3(MathF.Sin(a) * MathF.Cos(e), MathF.Sin(e), MathF.Cos(a) * MathF.Cos(e));
            return (centre + n * (_radius + lift), n);
        }
        foreach (var top in new[] { true, false })
        {
            var grip = top ? upper : lower;
            Grid("Skin", steps, 4, (u, v) =>
            {
                float t = u * 2.5f - 1.25f,
                    edge = Edge(Math.Clamp(t, -1, 1), top),
                    end = top ? 88 : -80;
                var lift = top ? .0013f : .0009f;
                var (p, n) = On(t, edge + (end - edge) * v, lift * (v == 0 ? .25f : 1));
                // Lit like the face around it, so that no ring shows; only the rim is darker.
                var soft = Vector3.Normalize(
                    Vector3.Lerp(n, Vector3.Normalize(head.Gradient(p + new Vector3(0, 0, .004f), .004f)), .35f + .6f * MathF.Min(v * 1.6f, 1))
                );
                return (p, soft, top ? .82f + .18f * MathF.Min(v * 2, 1) : .86f + .08f * v, grip);
            });
            if (!top)
                continue;
            float thick = _female ? .00135f : .00090f;
            Grid("Lash", steps, simple ? 2 : 4, (u, v) =>
            {
                float wing = _female ? .16f : .02f,
                    t = -1 + u * (2 + wing),
                    edge = Edge(MathF.Min(t, 1), top) + MathF.Max(t - 1, 0) * 60;
                var taper = MathF.Sqrt(MathF.Max(MathF.Sin(MathF.Min(u * 1.05f + .04f, 1) * MathF.PI), .02f)) * (.55f + .75f * u);
                var angle = (v - .5f) * MathF.PI * 1.3f;
                var (p, n) = On(t, edge + MathF.Sin(angle) * thick * taper / _radius / Degree, .0010f + MathF.Cos(angle) * thick * taper * .9f);
                return (p, n, 1, grip);
            });
        }
    }

    private void Brow(Side side, bool simple)
    {
        var s = side == Side.Right ? 1 : -1;
        float thick = (_female ? .0031f : .0043f) * (1 + face.Brows * .3f),
            arch = _female ? .0052f : .0030f,
            height = _female ? .0255f : .0225f;
        Grid("Brow", simple ? 4 : 14, simple ? 2 : 4, (u, v) =>
        {
            float x = .0125f + u * .0385f,
                y = height + arch * MathF.Sin(MathF.Min(u * 1.25f, 1.3f) * 1.75f) - Smooth(.62f, 1, u) * .0062f;
            var body = thick * (.80f + .35f * MathF.Sin(u * 2.4f)) * MathF.Sqrt(MathF.Max(1 - MathF.Pow(u, 5), .02f)) * MathF.Min(.55f + u * 5, 1);
            float w = v * 2 - 1;
            var (p, n) = OnFace(x * s, y + w * body, -.0004f + .0021f * (1 - w * w) * MathF.Sqrt(MathF.Max(1 - u * u * .8f, 0)));
            return (p, n, .85f + .15f * w, Hold(p));
        });
    }

    private void Nostrils()
    {
        foreach (var s in new[] { -1, 1 })
        {
            var centre = head.Settle(new Vector3(s * .0052f * (_female ? .88f : 1), FaceLayout.NoseTip(plan.Shape) - .0105f, .0865f), 4);
            var n = Vector3.Normalize(head.Gradient(centre, .002f));
            var side = Vector3.Normalize(Vector3.Cross(n, new Vector3(s * .3f, 0, 1)));
            var along = Vector3.Cross(side, n);
            Grid("Mouth", 8, 1, (u, v) =>
            {
                var a = u * MathF.Tau;
                var p = head.Settle(centre + (side * MathF.Cos(a) * .0016f + along * MathF.Sin(a) * .0030f) * v, 2) + n * .0004f;
                return (p, n, .5f, Grip.To((int)Bone.Head));
            });
        }
    }

    private void Lips(bool simple)
    {
        float wide = _female ? .0222f : .0240f,
            full = (_female ? 1.28f : .92f) * (1 + face.Lips * .22f),
            m = FaceLayout.MouthHeight;
        var steps = simple ? 6 : 20;
        float Line(float x) => m + .0021f * x * x - .0007f; // a hint of a smile
        Grid("Lips", steps, simple ? 1 : 4, (u, v) =>
        {
            float x = u * 2 - 1,
                bow = .0052f - .0013f * MathF.Exp(-x * x * 45) + .0009f * MathF.Exp(-Square(MathF.Abs(x) - .24f) * 40);
            var top = bow * full * MathF.Pow(MathF.Max(1 - MathF.Pow(MathF.Abs(x), 1.7f), 0), .9f);
            return Lip(x * wide, Line(x) + .0002f + top * v, (.72f + .22f * v) * (1 - .22f * x * x), false);
        });
        Grid("Lips", steps, simple ? 1 : 4, (u, v) =>
        {
            var x = u * 2 - 1;
            var bottom = .0074f * full * MathF.Pow(MathF.Max(1 - x * x, 0), .75f);
            return Lip(x * wide * .97f, Line(x) - .0002f - bottom * v, (.80f + .20f * MathF.Sin(v * 2.6f)) * (1 - .25f * x * x), true);
        });
        // Closed it is the dark line between the lips; with the jaw it opens into a mouth.
        Grid("Mouth", steps, 3, (u, v) =>
        {
            float x = u * 2 - 1,
                gap = .00055f * (1 - x * x * .7f);
            var (p, n, _, _) = Lip(x * wide * .97f, Line(x) + gap * (1 - v * 2), 1, v > .5f);
            return (p + n * .00015f, n, 1, Mouth(x, v));
        });
        Grid("Teeth", simple ? 2 : 10, 1, (u, v) =>
        {
            float x = u * 2 - 1;
            var (p, n, _, _) = Lip(x * wide * .72f, Line(x * .72f), 1, false);
            // A hair's breadth until the jaw draws it down; with no height at all its faces would be dropped.
            return (p + n * .0006f - Vector3.UnitY * v * .00005f, n, 1, Mouth(x * .72f, v * .55f));
        });
    }

    private Grip Hold(Vector3 p) => grips.At(plan.FromHead(p));

    private (Vector3, Vector3, float, Grip) Lip(float x, float y, float shade, bool lower)
    {
        var (p, n) = OnFace(x, y, .0007f);
        // Asked just off the mouth's line, so that each lip is held by its own side.
        return (p, n, shade, Hold(p with { Y = lower ? MathF.Min(p.Y, -.0672f) : MathF.Max(p.Y, -.0643f) }));
    }

    private Grip Mouth(float x, float v)
    {
        var low = new Vector3(x * .022f, -.0672f, .078f);
        Grip a = Hold(low with { Y = -.0643f }),
            b = Hold(low);
        return v > 0 ? Between(a, b, v) : a;
    }

    /// <summary>Mixes the two strongest joints of each side.</summary>
    private static Grip Between(Grip a, Grip b, float t)
    {
        if (t >= 1)
            return b;
        var w = new Vector4(a.Weights.X * (1 - t), a.Weights.Y * (1 - t), b.Weights.X * t, b.Weights.Y * t);
        return new Grip(a.A, a.B, b.A, b.B, w / (w.X + w.Y + w.Z + w.W));
    }

    private void Grid(string slot, int columns, int rows, Func<float, float, (Vector3 Point, Vector3 Normal, float Shade, Grip Grip)> at)
    {
        var first = _mesh.Grips.Count;
        for (var r = 0; r <= rows; r++)
        for (var c = 0; c <= columns; c++)
        {
            var (p, n, shade, grip) = at(c / (float)columns, r / (float)rows);
            _mesh.Add(plan.FromHead(p), n, new Vector4(new Vector3(Math.Clamp(shade, 0, 1)), 1), grip);
        }
        var indices = _mesh.Mesh.Part(slot).Indices;
        var points = _mesh.Mesh.Positions;
        for (var r = 0; r < rows; r++)
        for (var c = 0; c < columns; c++)
        {
            int a = first + r * (columns + 1) + c,
                b = a + 1,
                d = a + columns + 1,
                e = d + 1;
            Face(a, b, e);
            Face(a, e, d);
        }

        void Face(int a, int b, int c)
        {
            var normal = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            if (normal.LengthSquared() < 1e-16f)
                return;
            if (Vector3.Dot(normal, _mesh.Mesh.Normals[a] + _mesh.Mesh.Normals[b] + _mesh.Mesh.Normals[c]) < 0)
                (b, c) = (c, b);
            indices.AddRange([a, b, c]);
        }
    }
}
