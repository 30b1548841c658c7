using static Movaria.Rendering.Easing;
using static Movaria.Rendering.Materials.Painting.Patterns;
using static Movaria.Rendering.Materials.Painting.TileNoise;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>One bay of one storey per tile (about 3 x 3 m): the shader puts a room behind each pane and lights some at night.</summary>
internal static class FacadePatterns
{
    private const float Pane = 1,
        Sash = .62f,
        Frame = .5f,
        Wall = 0;

    public static Texel Paint(Pattern pattern, float u, float v) =>
        pattern is Pattern.FacadeShop or Pattern.FacadeGlass ? Clean(pattern, u, v) : Weathered(Clean(pattern, u, v), u, v);

    /// <summary>Rain washes dirt down from the sills.</summary>
    private static Texel Weathered(Texel texel, float u, float v)
    {
        if (texel.Mask > Wall)
            return texel;
        var streak = Smooth(.42f, .8f, Value(u, .5f, 46, 7) * .7f + .3f * Value(u, v, (24, 7), 8)) * Smooth(-.02f, .3f, v) * Smooth(.62f, .2f, v);
        return texel with { Colour = texel.Colour * (1 - .17f * streak) };
    }

    private static Texel Clean(Pattern pattern, float u, float v) =>
        pattern switch
        {
            Pattern.FacadeClassic => Classic(u, v),
            Pattern.FacadeBrick => Bricks(u, v),
            Pattern.FacadeGlass => Curtain(u, v),
            Pattern.FacadeBand => Band(u, v),
            Pattern.FacadeSuburb => Suburb(u, v),
            Pattern.FacadeFactory => Factory(u, v),
            Pattern.FacadeStone => Stone(u, v),
            Pattern.FacadeLoft => Loft(u, v),
            Pattern.FacadeGrid => Grid(u, v),
            Pattern.FacadeDeco => Deco(u, v),
            Pattern.FacadePainted => Painted(u, v),
            Pattern.FacadeTimber => Timber(u, v),
            _ => Shop(u, v),
        };

    /// <summary>Above zero inside the rectangle, in tile widths from its edge.</summary>
    private static float Inside(float u, float v, float x0, float y0, float x1, float y1) =>
        MathF.Min(MathF.Min(u - x0, x1 - u), MathF.Min(v - y0, y1 - v));

    private static Texel Glazing(float u, float v, float inside, int columns, float transom, float x0, float x1, float y0, float y1, Vector3 frame)
    {
        float bar = .012f,
            fx = (u - x0) / (x1 - x0) * columns,
            toBar = MathF.Abs(fx - MathF.Round(fx)) * (x1 - x0) / columns;
        var toTransom = transom > 0 ? MathF.Abs((v - y0) / (y1 - y0) - transom) * (y1 - y0) : 1;
        var inBar = inside < .026f || (columns > 1 && toBar < bar) || toTransom < bar;
        return inBar ? new(frame, -.018f, .5f, Sash, .9f) : new(Rgb(0x6E7A82), -.026f, .06f, Pane);
    }

    private static Texel Reveal(Texel wall, float inside, float depth = .035f)
    {
        // Soft dirt and shade around the opening make it read as deep.
        var shade = Smooth(-depth, 0, inside);
        return wall with { Colour = wall.Colour * (1 - .14f * shade), Occlusion = wall.Occlusion * (1 - .35f * shade) };
    }

    private static Texel Classic(float u, float v)
    {
        const float x0 = .30f,
            x1 = .70f,
            y0 = .22f,
            y1 = .80f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 2, .70f, x0, x1, y0, y1, Rgb(0xE9E4DA));
        var surround = Inside(u, v, x0 - .055f, y0 - .01f, x1 + .055f, y1 + .06f);
        var hood = Inside(u, v, x0 - .09f, y1 + .06f, x1 + .09f, y1 + .095f);
        var sill = Inside(u, v, x0 - .08f, y0 - .05f, x1 + .08f, y0 - .01f);
        var grain = Plaster(u, v);
        if (MathF.Max(hood, sill) > 0)
            return grain with { Colour = Rgb(0xD9D2C4) * grain.Colour.X, Height = .03f, Mask = Frame };
        if (surround > 0)
            return grain with { Colour = Rgb(0xD2CABB) * grain.Colour.X, Height = .012f, Mask = Frame };
        var streak = Smooth(.5f, .9f, Value(u, .5f, 40, 4)) * Smooth(.17f, 0, v) * (u is > x0 - .08f and < x1 + .08f ? 1 : 0);
        var course = Inside(u, v, -1, .0f, 2, .045f);
        if (course > 0)
            return grain with { Colour = Rgb(0xD9D2C4) * grain.Colour.X * .97f, Height = .02f, Mask = Frame };
        return Reveal(grain with { Colour = grain.Colour * (1 - .12f * streak) }, MathF.Max(surround, MathF.Max(hood, sill)));
    }

    private static Texel Bricks(float u, float v)
    {
        const float x0 = .24f,
            x1 = .76f,
            y0 = .24f,
            y1 = .78f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 3, .5f, x0, x1, y0, y1, Rgb(0x2E3336));
        var sill = Inside(u, v, x0 - .04f, y0 - .045f, x1 + .04f, y0);
        var lintel = Inside(u, v, x0 - .06f, y1, x1 + .06f, y1 + .08f);
        if (MathF.Max(sill, lintel) > 0)
            return new(Rgb(0xBDB3A2) * (.9f + .2f * Fbm(u, v, 20, 3, 2)), .016f, .85f, Frame);
        return Reveal(Brick(u * 2 % 1, v * 2 % 1), MathF.Max(sill, lintel));
    }

    private static Texel Curtain(float u, float v)
    {
        // Storey-high glass between slim fins, with an opaque panel hiding the floor slab.
        var fin = MathF.Min(u, 1 - u);
        if (fin < .020f)
            return new(Rgb(0x8E979D), .03f, .35f, Frame);
        if (MathF.Abs(u - .5f) < .008f)
            return new(Rgb(0x5C646A), .012f, .35f, Frame);
        if (v < .17f)
            return new(Rgb(0x39444C) * (v < .012f || v > .158f ? .55f : 1), v < .012f || v > .158f ? -.006f : 0, .22f, Frame);
        return new(Rgb(0x5F7079), -.004f, .05f, Pane);
    }

    private static Texel Band(float u, float v)
    {
        const float y0 = .36f,
            y1 = .84f;
        if (v is > y0 and < y1)
        {
            var mullion = MathF.Min(u, 1 - u);
            var middle = MathF.Abs(u - .5f);
            if (v - y0 < .022f || y1 - v < .022f || mullion < .02f || middle < .010f)
                return new(Rgb(0x33383B), -.012f, .4f, Frame);
            return new(Rgb(0x66747C), -.022f, .06f, Pane);
        }
        var grain = Fbm(u, v, 6, 5, 3);
        var joint = MathF.Min(MathF.Min(u, 1 - u), MathF.Abs(v - .10f)) < .005f;
        var drip = Smooth(.45f, .8f, Value(u, .3f, 30, 5)) * Smooth(.0f, .36f, v) * (v < y0 ? 1 : 0);
        var tone = (.80f + .1f * (grain - .5f) - .08f * drip) * (joint ? .62f : 1);
        return new(new Vector3(tone, tone * .99f, tone * .965f), joint ? -.006f : 0, .82f, Wall, joint ? .6f : 1);
    }

    private static Texel Suburb(float u, float v)
    {
        const float x0 = .27f,
            x1 = .73f,
            y0 = .30f,
            y1 = .76f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 2, 0, x0, x1, y0, y1, Rgb(0xF2F0EA));
        var trim = Inside(u, v, x0 - .035f, y0 - .045f, x1 + .035f, y1 + .035f);
        if (trim > 0)
            return new(Rgb(0xECE8DF), .014f, .55f, Frame);
        float board = v * 18,
            f = board - MathF.Floor(board);
        var tone = .90f - (f < .07f ? .22f : 0) + .05f * (Fbm(u, v, (12, 24), 3, (int)board) - .5f);
        return Reveal(new(new Vector3(tone), (1 - f) * .008f, .7f, Wall, f < .1f ? .7f : 1), trim);
    }

    private static Texel Factory(float u, float v)
    {
        const float x0 = .08f,
            x1 = .92f,
            y0 = .55f,
            y1 = .82f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 5, .5f, x0, x1, y0, y1, Rgb(0x3A4145));
        var sheet = Corrugated(u, v);
        if (MathF.Min(u, 1 - u) < .02f)
            return sheet with { Colour = sheet.Colour * .75f, Height = .01f };
        return Reveal(sheet, inside);
    }

    /// <summary>Brick under many coats of paint; the house gives the colour.</summary>
    private static Texel Painted(float u, float v)
    {
        var wall = Bricks(u, v);
        if (wall.Mask > .2f)
            return wall.Colour.X < .3f ? wall with { Colour = Rgb(0xF0EDE4) } : wall; // white sashes
        var joint = wall.Occlusion;
        return wall with { Colour = new Vector3(.90f + .06f * (Fbm(u, v, 12, 4, 5) - .5f)) * (.82f + .18f * joint) };
    }

    /// <summary>Dark beams with plaster between them: posts, rails, and braces beside the window.</summary>
    private static Texel Timber(float u, float v)
    {
        const float x0 = .33f,
            x1 = .67f,
            y0 = .34f,
            y1 = .78f,
            beam = .034f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 2, .66f, x0, x1, y0, y1, Rgb(0xECE7DC));
        float side = MathF.Min(u, 1 - u),
            post = MathF.Min(side, MathF.Min(MathF.Abs(u - x0 + beam), MathF.Abs(u - x1 - beam))),
            rail = MathF.Min(
                MathF.Min(v, 1 - v),
                MathF.Min(MathF.Abs(v - y0 + beam), u is > x0 - beam and < x1 + beam ? MathF.Abs(v - y1 - beam) : 1)
            ),
            // From the foot of the outer post up to the inner one, and a cross below the sill.
            brace = side < x0 - beam ? MathF.Abs(side * 2.2f - (v - y0) - .02f) * .41f : 1,
            cross = v < y0 && u is > x0 and < x1 ? MathF.Min(MathF.Abs((u - x0) * .85f - v), MathF.Abs((x1 - u) * .85f - v)) * .76f : 1,
            away = MathF.Min(MathF.Min(post, rail), MathF.Min(brace, cross)) + .006f * (Value(u, v, 30, 130) - .5f);
        if (away < beam)
        {
            var grain = .8f + .4f * Fbm(u, v, post < rail ? (40, 8) : (8, 40), 3, 131);
            return new(Rgb(0x3E2A1E) * grain, .014f, .8f, Frame, away > beam - .006f ? .6f : 1);
        }
        var wall = Plaster(u, v);
        return wall with { Colour = wall.Colour * (1 - .16f * Smooth(beam + .03f, beam, away)) };
    }

    /// <summary>Tall windows between flat pilasters, for halls and museums.</summary>
    private static Texel Stone(float u, float v)
    {
        const float x0 = .31f,
            x1 = .69f,
            y0 = .12f,
            y1 = .84f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 2, .66f, x0, x1, y0, y1, Rgb(0x4A4438));
        var wall = Ashlar(u, v, rows: 6);
        var surround = Inside(u, v, x0 - .05f, y0 - .04f, x1 + .05f, y1 + .06f);
        if (surround > 0)
            return wall with { Colour = wall.Colour * 1.04f, Height = .02f, Mask = Frame };
        var pilaster = MathF.Min(u, 1 - u);
        if (pilaster < .10f)
            return wall with { Colour = wall.Colour * (pilaster > .092f ? .8f : 1.05f), Height = .035f };
        return Reveal(wall, surround, .05f);
    }

    /// <summary>Brick piers and many-paned steel windows of old warehouses.</summary>
    private static Texel Loft(float u, float v)
    {
        const float x0 = .11f,
            x1 = .89f,
            y0 = .19f,
            y1 = .83f;
        var arch = y1 + .06f * (1 - (u - .5f) * (u - .5f) / .152f);
        var inside = Inside(u, v, x0, y0, x1, arch);
        if (inside > 0)
        {
            var row = (v - y0) / (arch - y0) * 3;
            if (MathF.Abs(row - MathF.Round(row)) < .04f)
                return new(Rgb(0x22282A), -.016f, .45f, Sash, .9f);
            return Glazing(u, v, inside, 4, 0, x0, x1, y0, y1, Rgb(0x22282A));
        }
        var sill = Inside(u, v, x0 - .03f, y0 - .045f, x1 + .03f, y0);
        if (sill > 0)
            return new(Rgb(0xB5AB9A), .02f, .8f, Frame);
        var crown = Inside(u, v, x0 - .02f, y1 - .02f, x1 + .02f, arch + .055f);
        var brick = Brick(u * 2 % 1, v * 2 % 1);
        return Reveal(crown > 0 ? brick with { Colour = brick.Colour * .82f, Height = .012f } : brick, MathF.Max(sill, crown));
    }

    /// <summary>Deep square openings in pale concrete.</summary>
    private static Texel Grid(float u, float v)
    {
        const float x0 = .13f,
            x1 = .87f,
            y0 = .15f,
            y1 = .87f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > .055f)
            return Glazing(u, v, inside - .03f, 2, .22f, x0 + .05f, x1 - .05f, y0 + .05f, y1 - .05f, Rgb(0x2A2E30));
        var tone = .84f + .06f * (Fbm(u, v, 6, 5, 3) - .5f);
        if (inside > 0)
            return new(new Vector3(tone) * (v > y1 - .06f ? .45f : .7f), -.02f * inside / .055f, .8f, Wall, .5f);
        return new(new Vector3(tone, tone * .99f, tone * .96f), 0, .82f, Wall);
    }

    /// <summary>Upright ribs and dark spandrels: towers of the thirties.</summary>
    private static Texel Deco(float u, float v)
    {
        const float x0 = .24f,
            x1 = .76f,
            y0 = .26f,
            y1 = .90f;
        var inside = Inside(u, v, x0, y0, x1, y1);
        if (inside > 0)
            return Glazing(u, v, inside, 2, .5f, x0, x1, y0, y1, Rgb(0x3A352C));
        var wall = Ashlar(u, v, rows: 6);
        if (u is > x0 and < x1)
        {
            var zigzag = MathF.Abs((u - x0) * 8 % 1 - .5f) * .10f + .08f;
            return new(Rgb(0x6C6250) * (MathF.Abs(v - zigzag) < .02f ? 1.5f : 1), -.012f, .55f, Frame);
        }
        var rib = MathF.Min(u, 1 - u);
        return wall with
        {
            Colour =
                wall.Colour
                * (
                    rib < .07f ? 1.05f
                    : MathF.Abs(rib - .15f) < .01f ? .75f
                    : .96f
                ),
            Height = rib < .07f ? .04f : .015f,
        };
    }

    private static Texel Shop(float u, float v)
    {
        var pier = MathF.Min(u, 1 - u);
        if (pier < .055f)
            return new(Rgb(0xB9B2A6) * (.92f + .14f * Fbm(u, v, 12, 4, 3)), .03f, .7f, Frame);
        if (v > .80f)
            return new(Rgb(0xF0F0F0) * (v is < .812f or > .985f ? .6f : 1), .022f, .5f, Wall); // fascia, tinted per shop
        if (v < .12f)
            return new(Rgb(0x3A3835), .008f, .5f, Frame);
        var inside = Inside(u, v, .055f, .12f, .945f, .80f);
        if (inside < .014f || MathF.Abs(u - .64f) < .010f)
            return new(Rgb(0x24282A), -.006f, .35f, Frame);
        return new(Rgb(0x75838A), -.02f, .05f, Pane);
    }
}
