/*
 * Chooses the scales of the two dials and paints the artwork of the cluster on one sheet, with the
 * face above and the lamp signs in a strip below. RevCounter and Speedometer fit a Dial to the
 * car; the internal Paint then draws both dials, the trough of the fuel bar and the signs.
 * PaintReadout draws speed and gear on a separate, smaller picture. No state is kept here.
 * DashboardElementsContainer places its needles, lamps and bar by the same pixel positions, so
 * moving one here moves print and mesh together.
 */
using System.Globalization;
using Movaria.Game.Options;
using SkiaSharp;

namespace Movaria.Game.Cockpit;

/// <summary>A round scale from 0 to its end.</summary>
/// <param name="Step">Between two numbers.</param>
internal readonly record struct Dial(SKPoint Centre, int End, int Step, string Unit, float RedFrom = float.MaxValue);

/// <summary>What is printed on the instrument cluster, in pixels; the signs of the lamps lie in a strip below it.</summary>
internal static class ClusterFace
{
    /// <summary>
    /// The sheet is 288 + 54 + 10 = 352 pixels high. Fourteen signs of 54 take 756 of the 768
    /// pixels across, so a fifteenth would not fit in the strip.
    /// </summary>
    public const int Width = 768,
        Height = 288,
        SignSize = 54,
        SheetHeight = Height + SignSize + 10;

    /// <summary>
    /// Sweep is counted in degrees from straight up to either end, so a whole scale spans 250.
    /// </summary>
    public const float Radius = 112,
        Sweep = 125;

    public static readonly SKPoint Left = new(178, 158),
        Right = new(590, 158);

    public static readonly SKRect Readout = SKRect.Create(304, 60, 160, 136),
        FuelBar = SKRect.Create(344, 207, 96, 8);

    /// <summary>In the order of <see cref="DashboardLights.All"/>.</summary>
    public static readonly (Symbol Sign, SKColor Colour, SKPoint At)[] Lamps =
    [
        (Symbol.ArrowLeftBold, Palette.Go, new(300, 36)),
        (Symbol.ArrowRightBold, Palette.Go, new(468, 36)),
        (Symbol.HazardLights, Palette.Brake, new(384, 34)),
        (Symbol.Seatbelt, Palette.Brake, new(324, 248)),
        (Symbol.Wiper, Palette.Go, new(444, 248)),
        (Symbol.Oil, Palette.Brake, new(140, 244)),
        (Symbol.CarBrakeParking, Palette.Brake, new(364, 248)),
        (Symbol.Engine, Palette.Amber, new(178, 244)),
        (Symbol.CarCruiseControl, Palette.Go, new(570, 244)),
        (Symbol.CarLightHigh, Palette.Route, new(424, 34)),
        (Symbol.CarLightDimmed, Palette.Go, new(344, 34)),
        (Symbol.CarLightFog, Palette.Amber, new(404, 248)),
        (Symbol.GasStation, Palette.Amber, new(610, 244)),
        (Symbol.FlagCheckered, Palette.Signal, new(216, 244)),
    ];

    private static readonly TextStyle Numbers = TypeScale.Figure with { Size = 26 },
        Units = TypeScale.Label with { Size = 14 },
        Speed = TypeScale.FigureLarge with { Size = 78 },
        Gear = TypeScale.FigureLarge with { Size = 42 };

    /// <summary>
    /// The end is rounded up to leave room above maxRpm, and the red begins just below it. At 7000
    /// rpm the end is (int)(7 + 1.2) = 8 and the red starts at 6.7; at 3000 they are 35 and 29, in
    /// hundreds. DashboardElementsContainer recognises the "× 100" scale by its step of 5, so no
    /// other branch may use that step.
    /// </summary>
    public static Dial RevCounter(float maxRpm) =>
        maxRpm switch
        {
            < 3500 => new(Left, (int)(maxRpm / 500 + 1) * 5, 5, "× 100", maxRpm / 100 - 1),
            < 12_000 => new(Left, (int)(maxRpm / 1000 + 1.2f), 1, "× 1000", maxRpm / 1000 - 0.3f),
            _ => new(Left, (int)(maxRpm / 3000 + 1) * 3, 3, "× 1000", maxRpm / 1000 - 0.3f),
        };

    public static Dial Speedometer(float topKmh, bool isMetric)
    {
        // The steps are chosen in the shown unit, to keep the count of numbers small at any top
        // speed.
        float top = topKmh * (isMetric ? 1 : SpeedConverter.KM_TO_MH);
        int step = top switch
        {
            < 140 => 20,
            < 180 => 30,
            < 240 => 40,
            < 300 => 50,
            _ => 60,
        };
        // Adding one step after the division puts the end above the top speed even when that falls
        // on a mark: 250 km/h has step 50 and ends at 300. The unit's name comes from the setting,
        // so isMetric must agree with it.
        return new(Right, ((int)(top / step) + 1) * step, step, SpeedConverter.GetSpeedUnit());
    }

    /// <summary>
    /// Lamp 2, for example, has its sign at x 108 to 162 and y 298 to 352.
    /// </summary>
    public static SKRect SignOf(int lamp) => SKRect.Create(lamp * SignSize, SheetHeight - SignSize, SignSize, SignSize);

    public static void Paint(Painter painter, Dial revs, Dial speed, SKColor accent, bool isElectric)
    {
        Paint(painter, revs, accent);
        Paint(painter, speed, accent);
        painter.Fill(FuelBar, Palette.Fog.WithAlpha(110));
        painter.Icon(SignFor(Symbol.GasStation), SKRect.Create(FuelBar.Left - 24, FuelBar.MidY - 10, 20, 20), Palette.Mist);
        for (int i = 0; i < Lamps.Length; i++)
            painter.Icon(SignFor(Lamps[i].Sign), SKRect.Inflate(SignOf(i), -3, -3), Lamps[i].Colour);

        // An electric car gets the charging sign in both places, beside the bar and in the strip,
        // while the lamp keeps its index and colour.
        Symbol SignFor(Symbol sign) => isElectric && sign == Symbol.GasStation ? Symbol.EvStation : sign;
    }

    /// <summary>
    /// Positions count from the corner of the readout's own picture, not of the sheet.
    /// </summary>
    public static void PaintReadout(Painter painter, string speed, string gear)
    {
        painter.TextAt(speed, Speed, new SKPoint(Readout.Width / 2, 44), Palette.Paper);
        painter.TextAt(gear, Gear, new SKPoint(Readout.Width / 2, 110), Palette.Signal);
    }

    private static void Paint(Painter painter, Dial dial, SKColor accent)
    {
        // Angles run clockwise from the right because Y points down: -215 is at the lower left,
        // and 250 degrees on, 35 is at the lower right.
        const float Start = -90 - Sweep;
        // Ring n is 6n wide and centred 3n inside the rim, so all of them end at the rim. Their
        // faint layers add up there and fade out 48 pixels further in.
        for (int ring = 1; ring <= 8; ring++)
            painter.Arc(dial.Centre, Radius - ring * 3, Start, 2 * Sweep, accent.WithAlpha(17), ring * 6);
        painter.Arc(dial.Centre, Radius + 3, Start, 2 * Sweep, accent, 4);
        if (dial.RedFrom < dial.End)
        {
            // With an end of 8 and red from 6.7, calm is 250 * 6.7 / 8, about 209 degrees, and the
            // red arc takes the other 41. A speedometer keeps the default RedFrom and gets no red.
            float calm = 2 * Sweep * dial.RedFrom / dial.End;
            painter.Arc(dial.Centre, Radius, Start + calm, 2 * Sweep - calm, Palette.Brake, 11);
        }

        // There are two intervals to a step, so even marks carry numbers and odd ones lie halfway.
        // End must be a multiple of Step, or the division would drop the rest and the numbers
        // would not match the needle.
        int marks = dial.End / dial.Step * 2;
        for (int mark = 0; mark <= marks; mark++)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Start + 2 * Sweep * mark / marks));
            SKPoint At(float radius) => dial.Centre + new SKPoint(cos * radius, sin * radius);
            bool isNumbered = mark % 2 == 0;
            SKPoint outer = At(Radius),
                inner = At(Radius - (isNumbered ? 14 : 8));
            painter.Line(outer.X, outer.Y, inner.X, inner.Y, Palette.Paper, isNumbered ? 4 : 2);
            if (isNumbered)
                painter.TextAt((mark / 2 * dial.Step).ToString(CultureInfo.InvariantCulture), Numbers, At(Radius - 38), Palette.Paper);
        }

        painter.Ring(dial.Centre, 15, Palette.Fog, 2);
        painter.TextAt(dial.Unit, Units, dial.Centre + new SKPoint(0, 40), Palette.Mist);
    }
}
