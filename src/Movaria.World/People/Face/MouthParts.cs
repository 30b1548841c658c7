using Movaria.People.Figure;
using Movaria.People.Meshes;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Face;

/// <summary>Lips with a body of their own on a smooth face, and the mouth that opens between them.</summary>
internal sealed class MouthParts(FaceSheets sheets, BodyShape shape, FaceShape face, bool simple)
{
    /// <summary>The skin under a sheet is made of triangles, too: this much keeps it from showing through.</summary>
    private const float OffSkin = .0007f;

    private readonly float _wide = shape.Pick(.0255f, .0238f),
        _full = shape.Pick(.92f, 1.22f) * (1 + face.Lips * .22f);

    public void Build()
    {
        var steps = simple ? 6 : 24;
        foreach (var isLower in new[] { false, true })
        {
            sheets.Add("Lips", steps, simple ? 1 : 5, (u, v) => Lip(u * 2 - 1, v, isLower));
            if (!simple)
                sheets.Add("Skin", steps, 2, (u, v) => Border((u * 2 - 1) * 1.04f, v, isLower));
        }

        // Closed it is the dark line between the lips; with the jaw it opens into a mouth.
        sheets.Add("Mouth", steps, 3, (u, v) =>
        {
            float x = (u * 2 - 1) * 1.03f,
                gap = .0006f * (1 - x * x * .8f) * (1 - v * 2);
            var onLip = MathF.Min(MathF.Abs(gap) / MathF.Max(Height(x, v > .5f), .0004f), 1);
            var (p, n) = sheets.OnFace(x * _wide, Line(x) + gap, OffSkin + Bulge(x, onLip, v > .5f) + .0004f);
            return new(p, n, .6f, Between(x, v));
        });
        // They wait behind the upper lip until the jaw draws them down.
        sheets.Add("Teeth", simple ? 2 : 10, 1, (u, v) =>
        {
            var x = (u * 2 - 1) * .72f;
            var (p, n) = sheets.OnFace(x * _wide, Line(x) + .0022f - .0012f * v, OffSkin + .0001f);
            return new(p, n, 1, Between(x, v * .55f));
        });
    }

    /// <summary>Height of the line between the lips: the corners smile a little.</summary>
    private static float Line(float x) => FaceLayout.MouthHeight + .0034f * x * x - .0009f;

    private float Height(float x, bool isLower)
    {
        var slim = MathF.Max(1 - MathF.Pow(MathF.Abs(x), isLower ? 2.2f : 1.8f), 0);
        // The bow of the upper lip dips in the middle.
        var bow = .0056f - .0015f * MathF.Exp(-x * x * 40) + .0007f * MathF.Exp(-Square(MathF.Abs(x) - .26f) * 34);
        return (isLower ? .0076f : bow) * _full * MathF.Pow(slim, .85f);
    }

    /// <summary>How far a lip stands out, from its line (0) to its border (1).</summary>
    private float Bulge(float x, float v, bool isLower) =>
        (isLower ? .0034f : .0026f) * _full * MathF.Sqrt(MathF.Max(1 - x * x, 0)) * MathF.Sin(MathF.PI * (.16f + .84f * v));

    private FaceSheets.Corner Lip(float x, float v, bool isLower)
    {
        Vector3 At(float a, float b) =>
            sheets.OnFace(a * _wide, Line(a) + Height(a, isLower) * b * (isLower ? -1 : 1), OffSkin + Bulge(a, b, isLower)).Point;

        const float Step = .04f;
        var p = At(x, v);
        var inner = Math.Clamp(x, -.92f, .92f);
        var across = At(inner + Step, v) - At(inner - Step, v);
        var up = (At(inner, v + Step) - At(inner, v - Step)) * (isLower ? -1 : 1);
        var n = Vector3.Normalize(Vector3.Cross(across, up));
        var skin = sheets.OnFace(x * _wide, p.Y, 0).Normal;
        // At the border it takes the light as the skin around it does; at the line it would catch too much from above.
        n = Vector3.Normalize(Vector3.Lerp(n, skin, MathF.Max(.25f + .6f * v * v, .8f - 2 * v)));
        // Darker towards the line and the corners.
        var shade = float.Lerp(.62f, 1, Smooth(0, .35f, v)) * (1 - .25f * x * x * x * x) * (isLower ? 1 : .88f);
        return new(p, n, shade, HeldBy(p, isLower));
    }

    /// <summary>Lips have no sharp edge: their colour runs out into the skin.</summary>
    private FaceSheets.Corner Border(float x, float v, bool isLower)
    {
        var up = isLower ? -1 : 1;
        var (p, n) = sheets.OnFace(x * _wide, Line(x) + (Height(x, isLower) + .0022f * v - .0002f) * up, OffSkin * (1 - v * 1.6f) + .0001f);
        return new(p, n, Vector3.Lerp(new(.93f, .76f, .73f), Vector3.One, v), HeldBy(p, isLower));
    }

    /// <summary>Asked just off the mouth's line, so that each lip is held by its own side.</summary>
    private Grip HeldBy(Vector3 p, bool isLower) => sheets.Hold(p with { Y = isLower ? MathF.Min(p.Y, -.0672f) : MathF.Max(p.Y, -.0643f) });

    /// <summary>Held by the upper lip at 0, by the jaw at 1.</summary>
    private Grip Between(float x, float v)
    {
        var low = new Vector3(x * .022f, -.0672f, .078f);
        Grip a = sheets.Hold(low with { Y = -.0643f }),
            b = sheets.Hold(low);
        if (v is <= 0 or >= 1)
            return v <= 0 ? a : b;
        var w = new Vector4(a.Weights.X * (1 - v), a.Weights.Y * (1 - v), b.Weights.X * v, b.Weights.Y * v);
        return new Grip(a.A, a.B, b.A, b.B, w / (w.X + w.Y + w.Z + w.W));
    }
}
