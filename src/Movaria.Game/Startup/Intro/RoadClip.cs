/*
 * Paints a drive towards a city, anew for each frame from Now. Paint works from back to front:
 * sky, towers, land, road, lamps, the overtaking car, and last the darkness at both ends. Project
 * turns metres into pixels for what is on or beside the road, while towers are sized in pixels.
 * CarAhead may be set while the clip runs; until then no car is painted.
 */
using SkiaSharp;

namespace Movaria.Game.Startup.Intro;

/// <summary>A city at dusk through the windscreen, coming closer.</summary>
internal sealed class RoadClip : IntroClip
{
    /// <summary>
    /// In metres, except Horizon, a share of the height, and Overtakes, in seconds.
    /// </summary>
    private const float Horizon = 0.52f,
        HalfRoad = 5.4f,
        EyeHeight = 1.45f,
        OurLane = 2.7f,
        LampGap = 24,
        DashGap = 9,
        Overtakes = 0.9f,
        CarWidth = 2.1f;
    private const int Lamps = 11,
        Dashes = 20,
        Towers = 34;

    private readonly Brush _sky = Brush.Linear(
        90,
        new SKColor(0xFF070A12),
        new SKColor(0xFF14203A),
        new SKColor(0xFF47466A),
        new SKColor(0xFFE08A5B)
    );
    private readonly Brush _land = Brush.Linear(90, new SKColor(0xFF1A1D2A), new SKColor(0xFF07090D));
    private readonly Brush _asphalt = Brush.Linear(90, new SKColor(0xFF2C2E3C), new SKColor(0xFF0E1117));
    private readonly Brush _haze = Brush.Radial(new SKColor(0x78FFB884), new SKColor(0x24FFB884), new SKColor(0x00FFB884));
    private readonly Brush _lamp = Brush.Radial(new SKColor(0xFFFFF1D8), new SKColor(0x70FFD49A), new SKColor(0x18FFC98A), new SKColor(0x00FFC98A));
    private readonly Brush _pool = Brush.Radial(new SKColor(0x5CFFCE96), new SKColor(0x1EFFCE96), new SKColor(0x00FFCE96));
    private readonly Brush _tailLight = Brush.Radial(new SKColor(0xD8FF3A2A), new SKColor(0x40FF2A1A), new SKColor(0x00FF2A1A));
    private readonly Brush _shade = Brush.Radial(new SKColor(0xE0000000), new SKColor(0x80000000), new SKColor(0x00000000));
    private readonly SKPathBuilder _shape = new();

    public override float Length => 4.8f;

    /// <summary>Seen from behind. It overtakes as soon as it has been painted.</summary>
    public SKImage? CarAhead { get; set; }

    /// <summary>
    /// Metres driven: the speed starts at 13 m/s and gains 8 each second, which makes about 155 m
    /// by the end.
    /// </summary>
    private float Travelled => Now * (13 + 4 * Now);

    private float Eye => Bounds.Height * Horizon;

    // Pixels that a metre has at a distance of one metre.
    private float Focus => Bounds.Height * 0.92f;

    protected override void Paint(Painter painter)
    {
        painter.Fill(SKRect.Create(0, 0, Bounds.Width, Eye + 1), _sky);
        PaintTowers(painter);
        painter.Fill(new SKRect(0, Eye, Bounds.Width, Bounds.Height), _land);
        // Project puts 0.9 m well below the lower edge, so the road reaches the bottom of the
        // picture.
        Quad(painter, _asphalt, -HalfRoad, HalfRoad, 400, 0.9f);
        Glow(painter, _haze, Project(OurLane, EyeHeight, 1), Bounds.Width * 0.4f, 0.5f);
        foreach (float edge in (ReadOnlySpan<float>)[-HalfRoad + 0.3f, HalfRoad - 0.42f])
            Quad(painter, Palette.Paper.WithAlpha(120), edge, edge + 0.12f, 300, 0.9f);
        for (int i = Dashes; i >= 0; i--)
        {
            // After 20 m the remainder is 2, and dashes begin at -2, 7, 16 m and so on. When it
            // drops from 9 to 0, each dash has reached its neighbour's place, so the row has no
            // visible end.
            float near = i * DashGap - Travelled % DashGap;
            Quad(painter, Palette.Signal.WithAlpha(Fade(near, Dashes * DashGap)), -0.09f, 0.09f, near + 3.4f, near);
        }
        for (int i = Lamps; i >= 0; i--)
            PaintLamps(painter, i * LampGap - Travelled % LampGap + 1);

        PaintCar(painter);

        // Out of the dark, and into the next clip.
        float dark = MathF.Max(1 - Now / 0.7f, (Now - Length + 0.35f) / 0.35f);
        // Between 0.7 s and 4.45 s neither term is above 0, and the picture is clear.
        if (dark > 0)
            painter.Fill(LocalBounds, Palette.Ink.WithAlpha((byte)(255 * MathF.Min(1, dark))));
    }

    /// <summary>
    /// Full up to 15 percent of the reach, then falling to 15 percent at its end: 90 of 180 m gives
    /// 165.
    /// </summary>
    private static byte Fade(float distance, float reach) => (byte)(255 * Math.Clamp(1.15f - distance / reach, 0, 1));

    /// <summary>
    /// x counts from the middle of the road, y from its surface, distance from the eye. In a
    /// picture 1,000 high, the road 10 m ahead has a scale of 92 and lies 1.45 × 92 = 133 pixels
    /// below the horizon.
    /// </summary>
    private SKPoint Project(float x, float y, float distance)
    {
        // Without the limit, points at the eye would divide by zero, and those behind it would be
        // mirrored.
        float scale = Focus / MathF.Max(0.4f, distance);
        return new SKPoint(Bounds.Width / 2 + (x - OurLane) * scale, Eye - (y - EyeHeight) * scale);
    }

    private SKPath Outline(float left, float right, float far, float near)
    {
        _shape.MoveTo(Project(left, 0, far));
        _shape.LineTo(Project(right, 0, far));
        _shape.LineTo(Project(right, 0, near));
        _shape.LineTo(Project(left, 0, near));
        _shape.Close();
        // Detach leaves the builder empty for the next shape; the caller disposes of the path.
        return _shape.Detach();
    }

    private void Quad(Painter painter, SKColor colour, float left, float right, float far, float near)
    {
        if (far < 0.9f)
            return;
        // A dash from -2 to 1.4 m is drawn from 0.9 m on.
        using var shape = Outline(left, right, far, MathF.Max(near, 0.9f));
        painter.Path(shape, colour);
    }

    private void Quad(Painter painter, Brush brush, float left, float right, float far, float near)
    {
        using var shape = Outline(left, right, far, near);
        painter.Canvas.Save();
        painter.Canvas.ClipPath(shape, antialias: true);
        // The clip gives the shape; the rectangle is the land's, however far the outline reaches
        // beyond it.
        painter.Fill(new SKRect(0, Eye, Bounds.Width, Bounds.Height), brush);
        painter.Canvas.Restore();
    }

    private void PaintLamps(Painter painter, float distance)
    {
        // The sizes below divide by distance, so it must be above 0.
        if (distance < 1.2f)
            return;

        byte alpha = Fade(distance, Lamps * LampGap);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The mast stands 1.8 m beside the road, and its arm reaches in to the edge.
            var (foot, top, lamp) = (Project(side * 7.2f, 0, distance), Project(side * 7.2f, 7.4f, distance), Project(side * 5.4f, 7.6f, distance));
            float thick = MathF.Max(1, 0.14f * Focus / distance),
                glow = MathF.Max(2, 0.34f * Focus / distance);
            painter.Line(foot.X, foot.Y, top.X, top.Y, new SKColor(0xFF11141C).WithAlpha(alpha), thick);
            painter.Line(top.X, top.Y, lamp.X, lamp.Y, new SKColor(0xFF11141C).WithAlpha(alpha), thick);
            Glow(painter, _lamp, lamp, glow * 5.5f, 1, alpha);
            // Its light on the road.
            Glow(painter, _pool, Project(side * 3.4f, 0, distance), 4.2f * Focus / distance, 0.14f + 0.6f / distance, alpha);
        }
    }

    private static void Glow(Painter painter, Brush brush, SKPoint centre, float radius, float flatness, byte alpha = 255)
    {
        // Around the origin, so that the brush keeps its shader.
        painter.Canvas.Save();
        painter.Canvas.Translate(centre.X, centre.Y);
        // Radius 50 with flatness 0.5 gives an ellipse of 100 by 50 pixels.
        painter.Canvas.Scale(radius / 100, radius / 100 * flatness);
        painter.Fill(SKRect.Create(-100, -100, 200, 200), brush, opacity: alpha / 255f);
        painter.Canvas.Restore();
    }

    private void PaintCar(Painter painter)
    {
        // Counts the clip's time, not the time since the picture came: if that is set at 2 s, the
        // car first shows about 7.1 m ahead.
        float since = Now - Overtakes;
        if (CarAhead is null || since < 0)
            return;

        // It comes by on the left, and moves over in front of us.
        float distance = 1.9f + 4.4f * since + 0.3f * since * since,
            aside = 1 - Math.Clamp((since - 0.7f) / 1.3f, 0, 1),
            x = OurLane - 3.3f * aside * aside * (3 - 2 * aside),
            scale = Focus / distance;
        // x moves from -0.6 to 2.7 m between 0.7 s and 2 s after Overtakes; halfway, aside is 0.5
        // and x is 1.05.
        var ground = Project(x, 0, distance);
        float width = CarWidth * scale,
            height = width * CarAhead.Height / CarAhead.Width;
        Glow(painter, _shade, ground, width * 0.62f, 0.16f);
        painter.Photo(CarAhead, SKRect.Create(ground.X - width / 2, ground.Y - height * 0.97f, width, height));
        foreach (float side in (ReadOnlySpan<float>)[-0.66f, 0.66f])
            Glow(painter, _tailLight, Project(x + side, 0.78f, distance), 0.55f * scale, 0.62f);
    }

    // They grow slowly: that is what makes the city large.
    private void PaintTowers(Painter painter)
    {
        float growth = 1 + 0.09f * Now;
        for (int i = 0; i < Towers; i++)
        {
            // Scrambles the index instead of drawing a random number, so each tower keeps its
            // shape from frame to frame.
            uint chance = (uint)(i + 7) * 2654435761u;
            // Runs from -1 to almost 1 across the picture; towers get lower towards both sides.
            float from = (i - Towers / 2f) / Towers * 2,
                tall = (0.35f + (chance >> 8 & 255) / 255f * 0.65f) * (1.05f - MathF.Abs(from) * 0.75f),
                width = (34 + (chance >> 16 & 31)) * growth,
                height = 210 * tall * growth,
                left = Bounds.Width / 2 + from * Bounds.Width * 0.56f * growth - width / 2;
            painter.Fill(SKRect.Create(left, Eye - height, width, height), new SKColor(0xFF11162A).WithAlpha(245));
            for (int window = 0; window < 40; window++)
            {
                uint lit = (chance + (uint)window * 40503u) * 2246822519u;
                // The top three bits give 0 to 7, and 0 to 2 are lit: about three windows in
                // eight.
                if (lit >> 29 > 2)
                    continue;
                float x = left + (window % 4 + 0.7f) * width / 5,
                    y = Eye - height + (window / 4 + 1) * 11 * growth;
                // Ten rows are tried on each tower. One 100 pixels high has room for eight at the
                // start; the others would fall below the horizon.
                if (y < Eye - 6)
                    painter.Fill(
                        SKRect.Create(x, y, 3.4f * growth, 4.6f * growth),
                        new SKColor(lit >> 28 % 2 == 0 ? 0xFFFFD08Au : 0xFFBFD9FFu).WithAlpha(150)
                    );
            }
        }
    }
}
