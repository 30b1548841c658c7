using Movaria.Game.Texts;

namespace Movaria.Game.Races.Readouts;

/// <summary>The running time. It changes in every frame, so it is painted without making a text of it.</summary>
internal sealed class RaceClock : Element
{
    private static readonly TextStyle Style = TypeScale.FigureMedium;

    private TimeSpan _time;

    public RaceClock() => (Name, Width, Height) = ("RaceTime", TextShaper.Shape("00:00.00", Style).Width, 40);

    public void Show(TimeSpan time)
    {
        if (time == _time)
            return;

        _time = time;
        Invalidate();
    }

    protected override void Paint(Painter painter) =>
        painter.Figure(TimeFormatter.Race(_time, stackalloc char[TimeFormatter.RaceLength]), Style, 0, Height / 2, Palette.Paper);
}
