using Movaria.Game.Texts;

namespace Movaria.Game.Races.Results;

/// <summary>A lap on a result screen.</summary>
public sealed class UILapTime : Element
{
    private readonly Label _lapTime = new("", TypeScale.Figure);

    public UILapTime(int place) =>
        Add(new Row(Space.M) { new Label($"{place}", TypeScale.Subheading, Palette.Mist).Wide(24), _lapTime }.Packs(Align.Center));

    public UILapTime SetLapTime(TimeSpan time)
    {
        _lapTime.Text = TimeFormatter.Race(time);
        return this;
    }
}

/// <summary>The time of the whole race, and its stars.</summary>
public sealed class UIFinalTime : Element
{
    private const float StarSize = 64;

    private readonly Label _finalTime = new Label("", TypeScale.Hero).Named("FinalTime");

    public UIFinalTime SetFinalTime(TimeSpan time, int starCount, bool animated)
    {
        _finalTime.Text = TimeFormatter.Race(time);
        return this.Holding(new Row(Space.Xl) { _finalTime, new Stars(starCount, StarSize, animated) }.Packs(Align.Center));
    }
}
