using Movaria.Game.Driving;
using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>All that the speedometer shows besides the revs, as coarse as it is drawn: what nobody can see costs no repaint.</summary>
/// <param name="Selector">The automatic's letter, where it says more than the gear.</param>
internal readonly record struct Reading(int Speed, string Unit, string Gear, string Selector, bool IsRunning, bool LeftBlinker, bool RightBlinker);

/// <summary>The speed in the middle of the rev ring, the indicators above it, the gear below.</summary>
internal sealed class Speedometer : Element
{
    public const float Diameter = 184;

    private readonly Brush _ground = Brush.Radial(
        Palette.Ink.WithAlpha(225),
        Palette.Ink.WithAlpha(220),
        Palette.Ink.WithAlpha(210),
        Palette.Ink.WithAlpha(0)
    );
    private RadialGauge? _revs;

    public Speedometer() => (Name, Width, Height) = ("Speedometer", Diameter, Diameter);

    public Reading Reading { get; private set; } = new(0, "", "N", "", false, false, false);

    protected override float Overhang => 32;

    public void SetDial(RadialGauge revs)
    {
        Clear();
        Add(_revs = revs);
    }

    public void Show(in Reading reading, float revs)
    {
        _revs?.Set(revs);
        if (reading == Reading)
            return;
        Reading = reading;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        const float middle = Diameter / 2;
        bool hasScale = _revs is { LabelEvery: > 0 };
        painter.Fill(SKRect.Inflate(LocalBounds, Overhang, Overhang), _ground, middle + Overhang);
        painter.TextAt(
            Figures.Of(Reading.Speed),
            hasScale ? TypeScale.FigureDial : TypeScale.FigureLarge,
            new SKPoint(middle, middle - 4),
            Reading.IsRunning ? Palette.Paper : Palette.Fog
        );
        painter.TextAt(Reading.Unit, TypeScale.Label, new SKPoint(middle, middle + 33), Palette.Mist);

        var plate = SKRect.Create(middle - 16, middle + 50, 32, 32);
        painter.Fill(plate, Reading.IsRunning ? Palette.Signal : Palette.Fog, Corner.Small, Corner.Lean);
        painter.TextAt(Reading.Gear, TypeScale.Heading, new SKPoint(plate.MidX - 1, plate.MidY), Palette.Ink);
        painter.TextAt(Reading.Selector, TypeScale.Button, new SKPoint(plate.Left - 14, plate.MidY), Palette.Mist);

        // A numbered scale needs the room inside the ring.
        var (apart, top) = hasScale ? (middle - 8, 2f) : (34f, middle - 62);
        Blinker(Symbol.ArrowLeftBold, middle - apart, Reading.LeftBlinker);
        Blinker(Symbol.ArrowRightBold, middle + apart, Reading.RightBlinker);

        void Blinker(Symbol arrow, float x, bool isLit) =>
            painter.Icon(arrow, SKRect.Create(x - 13, top, 26, 26), isLit ? Palette.Go : Palette.Paper.WithAlpha(40));
    }
}
