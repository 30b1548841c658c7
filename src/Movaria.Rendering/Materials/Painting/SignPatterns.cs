/*
 * Draws traffic signs with Skia into three square pictures of four by four cells, and answers for
 * any point of a picture with a texel. The first question to a picture draws it whole, through its
 * Lazy and Draw; later ones only look up a pixel in the array that is kept. Draw moves and scales
 * the canvas for each cell, so the DrawSign methods and their helpers work in units from -1 to 1
 * around the sign's middle. The number of an enum member is its cell, counted from the top left
 * along the rows, so reordering members moves signs in the picture.
 */
using SkiaSharp;

namespace Movaria.Rendering.Materials.Painting;

/// <summary>Traffic signs, drawn as vector pictures.</summary>
internal static class SignPatterns
{
    /// <summary>
    /// Both in pixels: a sign's cell is 512 / 4 = 128 wide. Draw's loop and its divisions by 4 rely
    /// on the same four by four layout.
    /// </summary>
    private const int Size = 512,
        SignSize = Size / 4;

    /// <summary>
    /// The cast picks the DrawSign overload. Lazy also matters for order: static fields are set
    /// from top to bottom, and the colours stand further down, so drawing right here would find
    /// them still unset. Threads that ask at the same time wait for one drawing.
    /// </summary>
    private static readonly Lazy<SKColor[]> Signs = new(() => Draw((canvas, i) => DrawSign(canvas, (SignFace)i))),
        RoundSigns = new(() => Draw((canvas, i) => DrawSign(canvas, (RoundSign)i))),
        FrenchSigns = new(() => Draw((canvas, i) => DrawSign(canvas, (FrenchSign)i)));

    public static Texel Paint(float u, float v) => At(Signs.Value, u, v);

    public static Texel PaintRound(float u, float v) => At(RoundSigns.Value, u, v);

    public static Texel PaintFrench(float u, float v) => At(FrenchSigns.Value, u, v);

    private static Texel At(SKColor[] signs, float u, float v)
    {
        // V grows upwards but rows are stored from the top, hence 1 - v. Row and column are cut to
        // whole numbers separately, or a part of a row would shift the column. U must be at least
        // 0 and below 1, v above 0 and at most 1; centres of pixels fit: v = .5 / 512 gives 511.5,
        // so row 511.
        var c = signs[(int)((1 - v) * Size) * Size + (int)(u * Size)];
        // Alpha becomes the mask, so the smooth edge of a sign fades out and the ground between
        // signs has mask 0. Signs are flat: height is 0.
        return new Texel(new Vector3(c.Red, c.Green, c.Blue) / 255f, 0, .45f, c.Alpha / 255f);
    }

    /// <summary>Sixteen signs, four by four.</summary>
    private static SKColor[] Draw(Action<SKCanvas, int> draw)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(new SKColor(128, 128, 128, 0));
            for (var i = 0; i < 16; i++)
            {
                // Without Save and Restore the shift and scale of one cell would add to those of
                // the next.
                canvas.Save();
                // The middle of the cell, in pixels, so it must come before the scaling. Sign 6 is
                // in column 2 and row 1: 2 * 128 + 64 = 320 across and 64 + 128 = 192 down.
                canvas.Translate(i % 4 * SignSize + SignSize / 2f, i / 4 * SignSize + SignSize / 2f);
                // One unit becomes 64 * .94 = 60.16 pixels, which leaves almost 4 clear pixels
                // between a sign that reaches 1 and the edge of its cell.
                canvas.Scale(SignSize / 2f * .94f);
                draw(canvas, i);
                canvas.Restore();
            }
        }
        return bitmap.Pixels;
    }

    private static readonly SKColor Red = new(200, 24, 32),
        Blue = new(20, 84, 160),
        White = new(246, 246, 244),
        Black = new(24, 24, 26),
        Yellow = new(246, 196, 30);

    /// <summary>Within -1 to 1, Y downwards.</summary>
    private static void DrawSign(SKCanvas canvas, SignFace face)
    {
        // Draw asks for all sixteen numbers. One without a case here draws nothing and its cell
        // stays clear.
        switch (face)
        {
            case SignFace.Stop:
                Stop(canvas, "STOP", .62f);
                break;
            case SignFace.Yield:
                Shape(canvas, Red, (-1, -.85f), (1, -.85f), (0, .9f));
                Shape(canvas, White, (-.66f, -.64f), (.66f, -.64f), (0, .52f));
                break;
            // Takes the range by number and the figure from the name: "Limit50" without its first
            // five letters is "50". Members between these two must therefore be limits, named the
            // same way.
            case >= SignFace.Limit10 and <= SignFace.Limit110:
                Plate(canvas, Black, White);
                Text(canvas, "SPEED", .34f, Black, -.62f);
                Text(canvas, "LIMIT", .34f, Black, -.28f);
                Figure(canvas, face.ToString()[5..], .40f);
                break;
            case SignFace.Crossing:
                Shape(canvas, Black, (0, -1), (1, 0), (0, 1), (-1, 0));
                Shape(canvas, Yellow, (0, -.93f), (.93f, 0), (0, .93f), (-.93f, 0));
                Walker(canvas);
                break;
            case SignFace.Roundabout:
                Disc(canvas, White, 1);
                Disc(canvas, Blue, .94f);
                for (var i = 0; i < 3; i++)
                {
                    canvas.Save();
                    canvas.RotateDegrees(i * 120);
                    // The arrow sits right of the middle and points up; turned by 0, 120 and 240
                    // degrees, the three run anticlockwise.
                    Arrow(canvas, .5f, 0, 0, .62f);
                    canvas.Restore();
                }
                break;
            case SignFace.NoEntry:
                Disc(canvas, White, 1);
                Disc(canvas, Red, .94f);
                Shape(canvas, White, (-.7f, -.17f), (.7f, -.17f), (.7f, .17f), (-.7f, .17f));
                break;
            case SignFace.Railway:
                foreach (var angle in new[] { 28, -28 })
                {
                    canvas.Save();
                    canvas.RotateDegrees(angle);
                    Shape(canvas, Red, (-1, -.15f), (1, -.15f), (1, .15f), (-1, .15f));
                    Shape(canvas, White, (-.72f, -.15f), (.72f, -.15f), (.72f, .15f), (-.72f, .15f));
                    canvas.Restore();
                }
                break;
        }
    }

    private static void DrawSign(SKCanvas canvas, FrenchSign face)
    {
        // Numbers without a member must be left out before the name is cut: their ToString is only
        // digits, too short for [5..], which would throw. Any other member needs five letters
        // before its figure.
        if (face == FrenchSign.Stop)
            Stop(canvas, "ARRÊT", .52f);
        else if (Enum.IsDefined(face))
        {
            Plate(canvas, Black, White);
            Text(canvas, "MAXIMUM", .29f, Black, -.56f);
            Figure(canvas, face.ToString()[5..], .24f);
        }
    }

    private static void DrawSign(SKCanvas canvas, RoundSign face)
    {
        switch (face)
        {
            // All numbers from 0 up to this one count as limits, so each needs a member named like
            // "Limit130".
            case <= RoundSign.Limit130:
                Disc(canvas, Red, 1);
                Disc(canvas, White, .78f);
                var limit = face.ToString()[5..];
                Text(canvas, limit, limit.Length > 2 ? .74f : 1f, Black, 0);
                break;
            case RoundSign.LimitEnd or RoundSign.NoOvertaking:
                Disc(canvas, face == RoundSign.LimitEnd ? Black : Red, 1);
                Disc(canvas, White, face == RoundSign.LimitEnd ? .93f : .78f);
                // Five bars from lower left to upper right, each .13 further right and down than
                // the last; the outer ones end in the black rim. Otherwise two equal figures, red
                // left and black right, with a gap of .16 between them.
                if (face == RoundSign.LimitEnd)
                    for (var i = -2; i <= 2; i++)
                        Shape(
                            canvas,
                            Black,
                            (-.62f + i * .13f, .58f + i * .13f),
                            (.58f + i * .13f, -.62f + i * .13f),
                            (.62f + i * .13f, -.58f + i * .13f),
                            (-.58f + i * .13f, .62f + i * .13f)
                        );
                else
                    foreach (var (x, colour) in new[] { (-.34f, Red), (.34f, Black) })
                        Shape(
                            canvas,
                            colour,
                            (x - .26f, .25f),
                            (x - .26f, -.02f),
                            (x - .15f, -.28f),
                            (x + .15f, -.28f),
                            (x + .26f, -.02f),
                            (x + .26f, .25f)
                        );
                break;
            case RoundSign.Town:
                Shape(canvas, Black, (-1, -.66f), (1, -.66f), (1, .66f), (-1, .66f));
                Shape(canvas, Yellow, (-.96f, -.62f), (.96f, -.62f), (.96f, .62f), (-.96f, .62f));
                break;
            case RoundSign.Bends:
                Shape(canvas, Red, (0, -.9f), (1, .85f), (-1, .85f));
                Shape(canvas, White, (0, -.5f), (.66f, .64f), (-.66f, .64f));
                Shape(
                    canvas,
                    Black,
                    (-.12f, .52f),
                    (-.2f, .2f),
                    (.06f, -.05f),
                    (-.02f, -.28f),
                    (.12f, -.28f),
                    (.2f, -.02f),
                    (-.04f, .22f),
                    (.04f, .52f)
                );
                break;
        }
    }

    private static void Stop(SKCanvas canvas, string word, float size)
    {
        // The turn of 22.5 degrees, half of a corner's 45, lays a flat side on top instead of a
        // corner. The smaller red octagon leaves the white rim.
        Shape(canvas, White, Regular(8, 1, 22.5f));
        Shape(canvas, Red, Regular(8, .93f, 22.5f));
        Text(canvas, word, size, White, 0);
    }

    private static void Figure(SKCanvas canvas, string limit, float y) => Text(canvas, limit, limit.Length > 2 ? .78f : 1f, Black, y);

    private static void Walker(SKCanvas canvas)
    {
        using var paint = new SKPaint
        {
            Color = Black,
            IsAntialias = true,
            StrokeWidth = .13f,
            IsStroke = true,
            StrokeCap = SKStrokeCap.Round,
        };
        // The stroke is .13 wide on a radius of .07, so the ring closes almost to a full disc of
        // radius .135.
        canvas.DrawCircle(.04f, -.44f, .07f, paint);
        canvas.DrawLine(.02f, -.24f, 0, .10f, paint);
        canvas.DrawLine(0, .10f, -.22f, .50f, paint);
        canvas.DrawLine(0, .10f, .24f, .50f, paint);
        canvas.DrawLine(.02f, -.18f, .28f, .02f, paint);
    }

    private static void Arrow(SKCanvas canvas, float x, float y, float angle, float size)
    {
        canvas.Save();
        // Shift, then turn, then scale: so the arrow turns about its own middle and x and y aren't
        // scaled by size. At angle 0 its tip is up, at -.6.
        canvas.Translate(x, y);
        canvas.RotateDegrees(angle);
        canvas.Scale(size);
        Shape(canvas, White, (-.11f, .6f), (-.11f, -.1f), (-.34f, -.1f), (0, -.6f), (.34f, -.1f), (.11f, -.1f), (.11f, .6f));
        canvas.Restore();
    }

    private static (float, float)[] Regular(int sides, float radius, float turn) =>
        [
            .. Enumerable
                .Range(0, sides)
                .Select(i => (i * 360f / sides + turn) * MathF.PI / 180)
                .Select(a => (MathF.Cos(a) * radius, MathF.Sin(a) * radius)),
        ];

    private static void Plate(SKCanvas canvas, SKColor rim, SKColor face)
    {
        Shape(canvas, rim, (-.80f, -1), (.80f, -1), (.80f, 1), (-.80f, 1));
        Shape(canvas, face, (-.74f, -.94f), (.74f, -.94f), (.74f, .94f), (-.74f, .94f));
    }

    private static void Disc(SKCanvas canvas, SKColor colour, float radius)
    {
        using var paint = new SKPaint { Color = colour, IsAntialias = true };
        canvas.DrawCircle(0, 0, radius, paint);
    }

    /// <summary>
    /// Fills the outline through the points, in the order given, and closes it itself. It needs at
    /// least one point. Rims come from painting a larger shape first and a smaller one over it.
    /// </summary>
    private static void Shape(SKCanvas canvas, SKColor colour, params (float X, float Y)[] points)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(points[0].X, points[0].Y);
        foreach (var (x, y) in points.Skip(1))
            builder.LineTo(x, y);
        builder.Close();
        using var path = builder.Detach();
        using var paint = new SKPaint { Color = colour, IsAntialias = true };
        canvas.DrawPath(path, paint);
    }

    private static void Text(SKCanvas canvas, string text, float size, SKColor colour, float y)
    {
        // Sizes are below or about one unit and the canvas enlarges them some sixty times, so the
        // letters' widths and places mustn't be rounded to whole units.
        using var font = new SKFont(SignFont.Bold, size)
        {
            LinearMetrics = true,
            Subpixel = true,
            Hinting = SKFontHinting.None,
        };
        using var paint = new SKPaint { Color = colour, IsAntialias = true };
        // Skia wants the baseline, while y is meant as the middle of the capitals: a word of size
        // 1 at y = 0 gets its baseline at .36.
        canvas.DrawText(text, 0, y + size * .36f, SKTextAlign.Center, font, paint);
    }
}
