using Movaria.Game.Texts;

namespace Movaria.Game.Races.Readouts;

/// <summary>A driven lap on the driving display.</summary>
public sealed class LapCounter : Element
{
    private readonly Label _lapTime = new("", TypeScale.BodyStrong);

    public LapCounter(int lap)
    {
        Visible = false;
        Add(new Row(Space.S) { new Label($"{lap}", TypeScale.Label, Palette.Mist).Wide(18), _lapTime }.Packs(Align.Center));
    }

    public void SetLapTime(TimeSpan time) => _lapTime.Text = TimeFormatter.Race(time);
}
