using System.Text.Json.Serialization;
using Movaria.People.Clay;
using Movaria.People.Face;
using static Movaria.Rendering.Easing;

namespace Movaria.People.Figure;

[JsonConverter(typeof(JsonStringEnumConverter<HairStyle>))]
public enum HairStyle
{
    Bald,
    Buzz,
    Crop,
    Quiff,
    SidePart,
    Curly,
    Bob,
    Long,
    Ponytail,
    Bun,
    Waves,
    Flip,
}

/// <summary>Models hair as one carved mass with clumps of strands, around the point between the eyes.</summary>
internal static class HairClay
{
    private static readonly Ellipsoid Skull = new(new(0, .034f, -.020f), new(.0755f, .089f, .096f));

    public static Field Model(HairStyle style, Field head) =>
        style switch
        {
            HairStyle.Buzz => Cap(head, _ => .0035f, 0),
            HairStyle.Crop => Cap(head, p => float.Lerp(.006f, .015f, Top(p)) + Front(p) * .006f, .0036f),
            HairStyle.Quiff => Cap(head, p => float.Lerp(.005f, .017f, Top(p)) + Front(p) * .019f, .0046f, back: true),
            HairStyle.SidePart => Cap(
                head,
                p =>
                    (float.Lerp(.007f, .016f, Top(p)) + Front(p) * .012f * Smooth(.045f, -.03f, p.X))
                    * (1 - .75f * MathF.Exp(-Square((p.X - .034f) / .0045f)) * Top(p) * Smooth(-.05f, .0f, p.Z)),
                .0042f,
                side: true
            ),
            HairStyle.Curly => Curls(head),
            HairStyle.Bob => Curtain(head, -.098f, .026f, .091f),
            HairStyle.Long => Curtain(head, -.225f, .022f, .088f),
            HairStyle.Waves => Curtain(head, -.200f, .028f, .088f, wavy: true),
            HairStyle.Flip => Curtain(head, -.128f, .030f, .116f, wavy: true),
            HairStyle.Ponytail => new Sculpture()
                .Add(Cap(head, p => .0085f + Front(p) * .004f, .0030f, back: true, rise: .050f), 0)
                .Add(Tail(), .012f),
            HairStyle.Bun => new Sculpture()
                .Add(Cap(head, p => .0085f + Front(p) * .004f, .0030f, back: true, rise: .050f), 0)
                .Add(
                    new Formula(p => Lump(p, new(0, .098f, -.088f), .034f) + Groove(MathF.Atan2(p.Y - .098f, p.X) * 3 + (p.Z + .088f) * 60) * .0025f),
                    .008f
                ),
            _ => throw new ArgumentOutOfRangeException(nameof(style)),
        };

    private static float Top(Vector3 p) => Smooth(.050f, .100f, p.Y);

    private static float Front(Vector3 p) => Smooth(.015f, .070f, p.Z) * Smooth(.050f, .085f, p.Y);

    private static float Lump(Vector3 p, Vector3 at, float size) => Vector3.Distance(p, at) - size;

    /// <param name="full">0 a moustache, .3 three days, 1 a full beard.</param>
    public static Field Beard(Field head, float full) => new Derived(head, (h, p) =>
        {
            var lips = MathF.Sqrt(Square(p.X / .0240f) + Square((p.Y - FaceLayout.MouthHeight + .0015f - 5.2f * p.X * p.X) / .0060f)) - 1;
            var (moustache, cheek) = (Moustache(p), full > 0 ? Cheek(p) : -1);
            var inside = MathF.Min(MathF.Max(cheek, moustache), lips * .0060f);
            // On the cheeks it grows thicker only slowly: no step, as if it were put on.
            var grown = MathF.Max(Smooth(-.001f, .006f, moustache), MathF.Pow(Math.Clamp((cheek + .0015f) / .019f, 0, 1), .7f));
            var length = (.0032f + full * .0055f + full * .006f * Smooth(-.07f, -.11f, p.Y)) * MathF.Min(grown, Smooth(-.001f, .006f, lips * .0060f));
            return Fillet.Common(h.At(p) + .0006f - length, -inside * .8f - .0015f, .002f);
        });

    /// <summary>Below 0 where a beard covers the skin of the cheeks and over the mouth.</summary>
    public static Field BeardEdge { get; } = new Formula(p => -MathF.Max(Cheek(p), Moustache(p)));

    /// <summary>How far a point is inside a full beard, from the ear down to the corner of the mouth.</summary>
    private static float Cheek(Vector3 p) => MathF.Min(float.Lerp(-.012f, -.052f, Smooth(.006f, .062f, p.Z)) - p.Y, (p.Z - .009f) * 2);

    /// <summary>The same for two wings that leave the nose free and hang down to the corners of the mouth.</summary>
    private static float Moustache(Vector3 p)
    {
        var x = MathF.Abs(p.X);
        var wing = .0060f * MathF.Sqrt(MathF.Max(1 - Square(Square(x / .0315f)), 0)) * (1 - .3f * MathF.Exp(-Square(x / .0025f)));
        return MathF.Min((wing - MathF.Abs(p.Y - FaceLayout.MouthHeight - .0112f + 9.5f * x * x)) * 2, p.Z - .05f);
    }

    /// <summary>Detail matters most where hair meets the forehead.</summary>
    public static float Care(HairStyle style, Vector3 p) =>
        p.Z > .015f && MathF.Abs(FallsFromParting(style) ? Hairline.AboveArch(p) : Hairline.Above(p)) < .012f ? 14 : 1;

    /// <summary>It grows out of the skin there, instead of falling over it.</summary>
    public static bool ShowsForehead(HairStyle style) => style != HairStyle.Bald && !FallsFromParting(style);

    /// <summary>Below 0 where the mass covers the skin of the forehead and the temples.</summary>
    public static Field Edge(HairStyle style)
    {
        var rise = style switch
        {
            HairStyle.Buzz => .0045f,
            HairStyle.Curly => .0030f,
            _ => -.0015f,
        };
        return new Formula(p => rise - Hairline.Above(p));
    }

    public static bool FallsFromParting(HairStyle style) => style is HairStyle.Bob or HairStyle.Long or HairStyle.Waves or HairStyle.Flip;

    /// <summary>The angle around the ears at which a strand leaves the parting; the same all along the strand.</summary>
    private static float StrandFromParting(Vector3 p) => MathF.Atan2(p.Y - .01f + Hairline.Sweep(p) * Smooth(0, .05f, p.Z), p.Z + .02f);

    /// <summary>0 on a strand's ridge, up to 1 in the groove between two.</summary>
    private static float Groove(float across) => 1 - MathF.Pow(MathF.Abs(MathF.Sin(across)), .6f);

    /// <summary>Darker between strands, lighter where they catch the light.</summary>
    public static float Shade(HairStyle style, Vector3 p)
    {
        var groove = style switch
        {
            HairStyle.Buzz or HairStyle.Curly => 0,
            HairStyle.SidePart => Strands(p, false, true),
            HairStyle.Quiff or HairStyle.Ponytail or HairStyle.Bun => Strands(p, true, false),
            HairStyle.Crop => Strands(p, false, false),
            _ => LongStrands(p),
        };
        return 1 - groove * .40f;
    }

    /// <summary>Which way hair lies at a point: 0 falls around the head, 1 is combed back, 2 to the side, 3 anyhow, 4 falls from the parting.</summary>
    public static int Chart(HairStyle style, Vector3 p) =>
        style switch
        {
            HairStyle.Curly => 3,
            HairStyle.SidePart => p.Y > .058f ? 2 : 0,
            HairStyle.Quiff or HairStyle.Ponytail or HairStyle.Bun => p.Z < -.115f && p.Y < .07f ? 0 : 1,
            _ when FallsFromParting(style) => OnTop(p) > .5f ? 4 : 0,
            _ => 0,
        };

    public static (Vector2 Uv, float Around) Map(int chart, Vector3 p) =>
        chart switch
        {
            0 => (new(MathF.Atan2(p.X, p.Z + .02f) / MathF.Tau * 5, p.Y / .16f), 5),
            1 => (new(MathF.Atan2(p.X, p.Y + .03f) / MathF.Tau * 5, p.Z / .16f), 5),
            2 => (new(MathF.Atan2(p.Z + .02f, p.Y - .01f) / MathF.Tau * 5, p.X / .18f), 5),
            4 => (new(StrandFromParting(p) / MathF.Tau * 5, p.X / .18f), 5),
            _ => (Vector2.Zero, 0), // curls are modelled, not painted
        };

    /// <summary>1 where hair leaves the parting, 0 where it hangs.</summary>
    private static float OnTop(Vector3 p) => Smooth(-.018f, .018f, p.Y - float.Lerp(.070f, .030f, Smooth(.025f, .055f, p.Z)));

    private static float LongStrands(Vector3 p)
    {
        float angle = MathF.Atan2(p.X, p.Z + .02f),
            strand = StrandFromParting(p);
        return float.Lerp(
            Groove(angle * 11 + p.Y * 3) * .6f + Groove(angle * 27 + p.Y * 7) * .4f,
            Groove(strand * 11 + MathF.Sin(p.X * 30) * .3f) * .6f + Groove(strand * 26 + 1) * .4f,
            OnTop(p)
        );
    }

    private static float Strands(Vector3 p, bool back, bool side)
    {
        if (side)
            return Groove(p.Z * 105 + p.Y * 34 + MathF.Sin(p.X * 30) * .6f) * .6f + Groove(p.Z * 243 + p.Y * 60 + 1) * .4f;
        if (back)
            return Groove(MathF.Atan2(p.X, p.Y + .02f) * 13 + MathF.Sin(p.Z * 26) * .5f) * .6f
                + Groove(MathF.Atan2(p.X, p.Y + .02f) * 31 + p.Z * 14) * .4f;
        var angle = MathF.Atan2(p.X, p.Z + .035f);
        return Groove(angle * 9 + p.Y * 30) * .6f + Groove(angle * 23 - p.Y * 34 + 1) * .4f;
    }

    /// <param name="rise">Way from the hairline to full thickness: short stands up, long lies flat.</param>
    /// <param name="parted">Falls from a parting and leaves the forehead free.</param>
    private static Field Cap(
        Field head,
        Func<Vector3, float> thickness,
        float groove,
        bool back = false,
        bool side = false,
        float rise = .026f,
        bool parted = false
    ) => new Derived(head, (h, p) =>
        {
            var above = parted ? Hairline.AboveArch(p) : Hairline.Above(p);
            if (above < -.03f)
                return MathF.Max(-above * .7f, h.At(p));
            // Steep where it leaves the skin: a shallow start would make a ragged hairline.
            var grown = MathF.Pow(Math.Clamp((above + .002f) / (p.Z > .02f ? rise : .020f), 0, 1), .75f);
            var skin = MathF.Min(h.At(p), Skull.At(p));
            var d = skin + .0015f - thickness(p) * grown + (groove > 0 ? (parted ? LongStrands(p) : Strands(p, back, side)) * groove * grown : 0);
            return Fillet.Common(d, -(above + .006f) * .7f, .003f);
        });

    private static Field Curls(Field head) => new Derived(head, (h, p) =>
        {
            var above = Hairline.Above(p) + .004f;
            var q = p * 165;
            // Round bumps, shifted against each other so that no rows show.
            var bumps =
                MathF.Sin(q.X + MathF.Sin(q.Y * .7f) * 1.3f) * MathF.Sin(q.Y + MathF.Sin(q.Z * .6f) * 1.4f) * MathF.Sin(q.Z + MathF.Sin(q.X * .8f));
            var grown = Smooth(-.004f, .030f, above);
            return Fillet.Common(MathF.Min(h.At(p), Skull.At(p)) - (.013f + .016f * Top(p)) * grown - bumps * .0052f * grown, -above * .7f, .006f);
        });

    /// <summary>Hair that falls to a length around the face.</summary>
    /// <param name="ends">Half the width of its tips: wider than the rest they turn outwards.</param>
    private static Field Curtain(Field head, float length, float volume, float ends, bool wavy = false)
    {
        var cap = Cap(head, p => .014f - .006f * MathF.Exp(-Square((p.X - Hairline.Parting) / .005f)), .0036f, rise: .050f, parted: true);
        var fall = new Loft(
            Vector3.Zero,
            -Vector3.UnitY,
            Vector3.UnitZ,
            .05f,
            .018f,
            new(-.085f, .055f, .045f, .088f),
            new(-.045f, .0835f, .052f, .116f),
            new(0, .0905f, .046f, .122f),
            new(.05f, .0930f, .040f, .116f),
            new(.098f, .0930f + volume * .2f, .036f, .106f),
            new(MathF.Max(-length, .1f), ends, .018f, .112f)
        );
        var face = new Loft(
            new Vector3(0, 0, .075f),
            Vector3.UnitY,
            Vector3.UnitZ,
            .03f,
            .008f,
            new(-.26f, .075f, .20f, .050f),
            new(-.10f, .0640f, .20f, .062f),
            new(-.02f, .0635f, .2f, .052f),
            new(.030f, .0560f, .2f, .040f, .002f),
            new(.058f, .0360f, .2f, .036f, .008f),
            new(.074f, .0080f, .2f, .030f, .014f)
        );
        var neck = new Stick(new(0, -.30f, -.030f), new(0, -.07f, -.020f), .062f, .060f);
        return new Derived(head, (h, p) =>
        {
            var angle = MathF.Atan2(p.X, p.Z + .02f);
            var wave = wavy ? MathF.Sin(p.Y * 62 + MathF.Abs(angle) * 2) * .0042f * Smooth(.04f, -.08f, p.Y) : 0;
            var strands = (Groove(angle * 11 + p.Y * (wavy ? 12 : 3)) * .6f + Groove(angle * 27 + p.Y * 7) * .4f) * .0044f;
            var d = Fillet.Cut(fall.At(p) + strands + wave, face.At(p), .012f);
            // Nothing inside the neck: a curtain, not a block.
            d = Fillet.Cut(d, neck.At(p), .01f);
            return Fillet.Join(cap.At(p), d, .014f);
        });
    }

    private static Field Tail()
    {
        Vector3[] way =
        [
            new(0, .062f, -.108f),
            new(0, .060f, -.142f),
            new(0, .010f, -.168f),
            new(0, -.070f, -.166f),
            new(0, -.140f, -.150f),
            new(0, -.185f, -.150f),
        ];
        float[] thick = [.013f, .020f, .029f, .028f, .019f, .004f];
        var tail = new Sculpture();
        for (var i = 0; i < way.Length - 1; i++)
            tail.Add(new Stick(way[i], way[i + 1], thick[i], thick[i + 1]), .012f);
        return new Derived(tail, (t, p) => t.At(p) + Groove(MathF.Atan2(p.X, p.Z + .16f) * 3.5f + p.Y * 14) * .0030f);
    }
}
