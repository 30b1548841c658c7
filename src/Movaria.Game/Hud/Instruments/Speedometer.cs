using Movaria.Game.Driving;
using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>All that the speedometer shows besides the revs, as coarse as it is drawn: what nobody can see costs no repaint.</summary>
/// <param name="Selector">The automatic's letter, where it says more than the gear.</param>
internal readonly record struct Reading(int Speed, string Unit, string Gear, string Selector, bool IsRunning, bool LeftBlinker, bool RightBlinker);

/// <summary>The speed in the middle of the rev ring, the indicators at its shoulders, the gear below.</summary>
internal sealed class Speedometer : Element
{
    public const float Diameter = 176;
    private const float Rim = 7,
        BlinkerInset = 10,
        BlinkerRadius = 18;

    private RadialGauge? _revs;

    public Speedometer() => (Name, Width, Height) = ("Speedometer", Diameter, Diameter);

    public Reading Reading { get; private set; } = new(0, "", "N", "", false, false, false);

    protected override float Overhang => BlinkerRadius - BlinkerInset + 1;

    public void SetDial(RadialGauge revs)
    {
        Clear();
        Add(_revs = revs.Gap(Rim, Rim, Rim, Rim));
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
        painter.Circle(new SKPoint(middle, middle), middle, HudPlate.Ground);
        painter.Ring(new SKPoint(middle, middle), middle - 0.5f, Palette.Hairline, 1);
        painter.TextAt(
            Figures.Of(Reading.Speed),
            hasScale ? TypeScale.FigureDial : TypeScale.FigureLarge,
            new SKPoint(middle, middle - 8),
            Reading.IsRunning ? Palette.Paper : Palette.Fog
        );
        painter.TextAt(Reading.Unit, TypeScale.Label, new SKPoint(middle, middle + 29), Palette.Mist);

        var plate = SKRect.Create(middle - 14, middle + 47, 28, 28);
        painter.Fill(plate, Reading.IsRunning ? Palette.Signal : Palette.Fog, Corner.Small, Corner.Lean);
        painter.TextAt(Reading.Gear, TypeScale.Heading, new SKPoint(plate.MidX - 1, plate.MidY), Palette.Ink);
        painter.TextAt(Reading.Selector, TypeScale.Button, new SKPoint(plate.Left - 12, plate.MidY), Palette.Mist);

        if (Reading.LeftBlinker)
            Blinker(Symbol.ArrowLeftBold, BlinkerInset);
        if (Reading.RightBlinker)
            Blinker(Symbol.ArrowRightBold, Diameter - BlinkerInset);

        void Blinker(Symbol arrow, float x)
        {
            painter.Circle(new SKPoint(x, BlinkerInset), BlinkerRadius, HudPlate.Ground);
            painter.Icon(arrow, SKRect.Create(x - 14, BlinkerInset - 14, 28, 28), Palette.Go);
        }
    }
}
