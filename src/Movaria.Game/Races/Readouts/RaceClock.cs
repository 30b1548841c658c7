using System.Globalization;
using SkiaSharp;

namespace Movaria.Game.Races.Readouts;

/// <summary>The running time. It changes in every frame, so it is painted from ready-made pairs of digits and leaves no garbage.</summary>
internal sealed class RaceClock : Element
{
    private const float Pair = 41,
        Colon = 14;
    private static readonly string[] Pairs = [.. Enumerable.Range(0, 100).Select(number => number.ToString("00", CultureInfo.InvariantCulture))];

    private int _hundredths;

    public RaceClock() => (Name, Width, Height) = ("RaceTime", 3 * Pair + 2 * Colon, 40);

    public void Show(TimeSpan time)
    {
        int hundredths = (int)(time.Ticks / (TimeSpan.TicksPerSecond / 100));
        if (hundredths == _hundredths)
            return;

        _hundredths = hundredths;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        PaintPair(0, _hundredths / 6000);
        PaintPair(1, _hundredths / 100 % 60);
        PaintPair(2, _hundredths % 100);

        void PaintPair(int place, int number)
        {
            float left = place * (Pair + Colon);
            painter.TextAt(Pairs[number % 100], TypeScale.FigureMedium, new SKPoint(left + Pair / 2, Height / 2), Palette.Paper);
            if (place > 0)
                painter.TextAt(":", TypeScale.FigureMedium, new SKPoint(left - Colon / 2, Height / 2 - 3), Palette.Mist);
        }
    }
}
