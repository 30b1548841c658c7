using Movaria.Game.Menus.Maps;
using Movaria.Game.States;

namespace Movaria.Game.Races.Choosing;

/// <summary>Which track, how many laps, and when.</summary>
public sealed class RaceSelectionScreen() : MapScreen(GameStateID.Race, "RACING")
{
    private RaceTypeSelector? _raceTypes;

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.SelectionScreen.LAPS_CHANGED, DisplayBestTime);
    }

    protected override Element Choices() => _raceTypes = new RaceTypeSelector(_raceTypes?.Chosen ?? 0, Strings);

    protected override void SetModeConfiguration()
    {
        base.SetModeConfiguration();
        LevelManager.Instance.SetRaceMode(_raceTypes!.GetRaceMode());
        LevelManager.Instance.SetRaceLaps(_raceTypes.GetLapNumber());
    }

    private void DisplayBestTime(int laps)
    {
        if (IsOpen)
            Maps.DisplayBestTime(laps);
    }
}
