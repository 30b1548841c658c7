using Movaria.Game.States;

namespace Movaria.Game.Races.Choosing;

/// <summary>Two, three or five laps against the clock, or driving without end.</summary>
public sealed class RaceTypeSelector : Element
{
    private static readonly (RaceMode Mode, int Laps, string Key)[] Types =
    [
        (RaceMode.Classic, 2, "LAP_X2"),
        (RaceMode.Classic, 3, "LAP_X3"),
        (RaceMode.Classic, 5, "LAP_X5"),
        (RaceMode.FreeRide, 0, "LAP_FREE_RIDE"),
    ];

    private readonly Choice _toggles;

    /// <param name="laps">Chosen at first.</param>
    public RaceTypeSelector(int laps, Strings strings)
    {
        _toggles = new Choice(ChoiceLook.Segments, [.. Types.Select(type => strings.Get(type.Key))])
            .Starting(Math.Max(0, Array.FindIndex(Types, type => type.Laps == laps)))
            .Naming([.. Types.Select(type => type.Key)]);
        _toggles.Changed += _ => LevelManager.Instance.SetRaceLaps(GetLapNumber());
        Height = _toggles.Height;
        Add(new Panel(PanelLook.Solid) { Tint = Palette.GlassDeep, Radius = Corner.Small }.Holding(_toggles));
        LevelManager.Instance.SetRaceLaps(GetLapNumber());
    }

    public RaceMode GetRaceMode() => Types[_toggles.Selected].Mode;

    /// <returns>0 for driving without end.</returns>
    public int GetLapNumber() => Types[_toggles.Selected].Laps;
}
