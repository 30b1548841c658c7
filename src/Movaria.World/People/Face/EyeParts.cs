using Movaria.People.Animation.Rig;
using Movaria.People.Clay;
using Movaria.People.Figure;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Face;

/// <summary>One eye with its lids, lashes and brow. Colours are painted ring by ring, so they need no texture.</summary>
internal sealed class EyeParts(FaceSheets sheets, BodyShape shape, FaceShape face, Field head, Side side, bool simple)
{
    private const float Degree = MathF.PI / 180;

    /// <summary>How far the lids reach around the ball, in degrees to each side.</summary>
    private const float HalfWidth = 56;

    private static readonly Quaternion Closing = Quaternion.CreateFromAxisAngle(Vector3.UnitX, FaceLayout.LidClosing * Degree);

    private readonly float _radius = FaceLayout.EyeRadius(shape),
        _out = side == Side.Right ? 1 : -1;
    private readonly Vector3 _centre = FaceLayout.Eye(shape, side == Side.Right ? 1 : -1);
    private readonly bool _female = shape.Type == BodyType.Female;

    /// <summary>Degrees from the middle of the pupil, with the shade at both ends.</summary>
    private readonly record struct Ring(string Slot, float From, float Inner, float To, float Outer);

    public void Build()
    {
        Ball();
        Lid(isUpper: true);
        Lid(isUpper: false);
        Lashes();
        Brow();
    }

    private void Ball()
    {
        var grip = Grip.To((int)Bone.LeftEye.On(side));
        float iris = _female ? 29.5f : 28f;
        // Two rings that share a place make a sharp edge.
        Ring[] rings =
        [
            new("Pupil", 0, 1, 12, 1),
            new("Iris", 12, .30f, 15, .62f),
            new("Iris", 15, .62f, iris - 6, .85f),
            new("Iris", iris - 6, .85f, iris - 1.5f, .16f),
            new("Iris", iris - 1.5f, .16f, iris, .10f),
            new("Eye", iris, .62f, iris + 2.5f, 1),
            new("Eye", iris + 2.5f, 1, 46, .96f),
            new("Eye", 46, .96f, 62, .66f),
            new("Eye", 62, .66f, 100, .5f),
        ];
        foreach (var ring in rings)
            sheets.Add(ring.Slot, simple ? 6 : 20, 1, (u, v) =>
            {
                var n = Around(u, ring.From + (ring.To - ring.From) * v);
                // The upper lid throws a shade on the ball; light that falls through the iris gathers at its bottom.
                var shade = float.Lerp(ring.Inner, ring.Outer, v) * (1 - Smooth(.02f, .40f, n.Y) * .68f);
                if (ring.Slot == "Iris")
                    shade *= .80f - n.Y * 1.5f;
                return new(_centre + n * _radius, n, shade, grip);
            });
        // Painted reflections keep the eyes alive in any light.
        Glint(new Vector3(-.17f, .20f, 1), 5.2f, grip);
        Glint(new Vector3(.16f, -.17f, 1), 2.2f, grip);
    }

    private static Vector3 Around(float turn, float degrees)
    {
        float a = turn * MathF.Tau,
            b = degrees * Degree;
        return new(MathF.Sin(b) * MathF.Cos(a), MathF.Sin(b) * MathF.Sin(a), MathF.Cos(b));
    }

    private void Glint(Vector3 toward, float size, Grip grip)
    {
        var turn = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(toward.X, toward.Z), -MathF.Asin(Vector3.Normalize(toward).Y), 0);
        sheets.Add("Glint", 10, 1, (u, v) =>
        {
            var n = Vector3.Transform(Around(u, size * v), turn);
            return new(_centre + n * (_radius + .00025f), n, 1, grip);
        });
    }

    /// <summary>Elevation of a lid's edge in degrees; t runs from the inner to the outer corner.</summary>
    private float Edge(float t, bool isUpper)
    {
        var corner = -3f + (t + 1) * (_female ? 4.2f : 2.6f);
        var peak = isUpper ? (_female ? 21.5f : 16.5f) : -24f;
        var lean = isUpper ? .12f : -.16f; // highest towards the nose, lowest towards the ear
        return corner + (peak - corner) * (1 - MathF.Pow(MathF.Abs(t + lean * (1 - t * t)), 2.3f));
    }

    private (Vector3 Point, Vector3 Normal) OnLid(float t, float elevation, float lift)
    {
        float a = (t * HalfWidth + 4) * _out * Degree,
            e = elevation * Degree;
        var n = new Vector3(MathF.Sin(a) * MathF.Cos(e), MathF.Sin(e), MathF.Cos(a) * MathF.Cos(e));
        return (_centre + n * (_radius + lift), n);
    }

    private void Lid(bool isUpper)
    {
        var grip = Grip.To((int)(isUpper ? Bone.LeftLid.On(side) : Bone.Head));
        // The upper one is long enough to cover the eye.
        var end = isUpper ? 88 + FaceLayout.LidClosing : -80;
        sheets.Add("Skin", simple ? 6 : 18, simple ? 4 : 8, (u, v) =>
        {
            v *= v; // finer at the edge
            float t = u * 2.5f - 1.25f,
                edge = Edge(Math.Clamp(t, -1, 1), isUpper);
            var lift = isUpper ? .0014f : .0010f;
            var (p, n) = OnLid(t, edge + (end - edge) * v, lift * (v == 0 ? .25f : 1));
            // The lid has the normals of the face around it, so that no ring shows. The part that only a closed lid shows
            // has those of the closed lid.
            var soft = Vector3.Lerp(n, Slope(p), .35f + .6f * MathF.Min(v * 1.6f, 1));
            if (isUpper)
            {
                var whenClosed = Vector3.Transform(Slope(_centre + Vector3.Transform(p - _centre, Closing)), Quaternion.Conjugate(Closing));
                soft = Vector3.Lerp(Vector3.Normalize(soft), whenClosed, .4f + .6f * Smooth(0, .2f, v));
            }

            // The rim is moist and red, and the upper lid folds where it meets the socket.
            var rim = 1 - Smooth(0, .05f, v);
            var shade = new Vector3(.97f, .90f, .88f) - new Vector3(.14f, .30f, .28f) * rim;
            return new(p, Vector3.Normalize(soft), shade, grip);
        });

        Vector3 Slope(Vector3 at) => Vector3.Normalize(head.Gradient(at + new Vector3(0, 0, .004f), .004f));
    }

    /// <summary>A dark line on the upper lid's edge, thicker and longer towards the ear.</summary>
    private void Lashes()
    {
        var grip = Grip.To((int)Bone.LeftLid.On(side));
        float thick = _female ? .00170f : .00125f,
            wing = _female ? .17f : .02f;
        sheets.Add("Lash", simple ? 6 : 20, simple ? 2 : 4, (u, v) =>
        {
            float t = -1 + u * (2 + wing),
                edge = Edge(MathF.Min(t, 1), isUpper: true) + MathF.Max(t - 1, 0) * 60;
            var taper = MathF.Sqrt(MathF.Max(MathF.Sin(MathF.Min(u * 1.05f + .04f, 1) * MathF.PI), .02f)) * (.55f + .75f * u);
            var angle = (v - .5f) * MathF.PI * 1.3f;
            var (p, n) = OnLid(t, edge + MathF.Sin(angle) * thick * taper / _radius / Degree, .0010f + MathF.Cos(angle) * thick * taper * .9f);
            return new(p, n, 1, grip);
        });
    }

    /// <summary>A slim band of colour under single hairs, which make its edges soft.</summary>
    private void Brow()
    {
        sheets.Add("Brow", simple ? 4 : 16, simple ? 2 : 3, (u, v) => OnBrow(u, (v * 2 - 1) * (simple ? 1 : .86f), .0012f, .92f));
        if (simple)
            return;
        const int Hairs = 40;
        for (int i = 0; i < Hairs; i++)
        {
            float from = (i + .5f) / Hairs * .96f,
                // They rise near the nose and lie down towards the ear; every other one starts at the upper edge.
                reach = .05f + .07f * from,
                low = i % 2 == 0 ? -.90f + .12f * (i * 3 % 5) / 4 : -.2f,
                high = i % 2 == 0 ? float.Lerp(.95f, .35f, from) : float.Lerp(1.20f, .80f, from),
                dark = .86f + .14f * (i * 7 % 5) / 4;
            sheets.Add("Brow", 3, 1, (u, v) =>
            {
                var half = .013f * (1 - u * u) * (v * 2 - 1);
                return OnBrow(MathF.Min(from + reach * u + half, 1.03f), float.Lerp(low, high, u), .0014f + .0005f * MathF.Sin(u * 3), dark);
            });
        }
    }

    /// <param name="u">From the nose (0) to the temple (1).</param>
    /// <param name="w">From the lower edge (-1) to the upper one (1).</param>
    private FaceSheets.Corner OnBrow(float u, float w, float lift, float shade)
    {
        float thick = (_female ? .0027f : .0036f) * (1 + face.Brows * .3f),
            arch = _female ? .0050f : .0032f,
            height = _female ? .0262f : .0240f;
        float x = .0125f + u * .0390f,
            y = height + arch * MathF.Sin(MathF.Min(u * 1.25f, 1.3f) * 1.75f) - Smooth(.55f, 1.05f, u) * .0058f;
        var body = thick * (.85f + .30f * MathF.Sin(u * 2.4f)) * MathF.Sqrt(MathF.Max(1 - u * u * u, .03f)) * MathF.Min(.62f + u * 4, 1);
        var (p, n) = sheets.OnFace(x * _out, y + w * body, lift);
        return new(p, n, shade, sheets.Hold(p));
    }
}
