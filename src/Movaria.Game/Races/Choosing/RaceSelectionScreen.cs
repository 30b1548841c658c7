using Movaria.Game.Menus.Maps;
using Movaria.Game.States;

namespace Movaria.Game.Races.Choosing;

/// <summary>Which track, how many laps, and when.</summary>
public sealed class RaceSelectionScreen() : MapScreen(GameStateID.Race, "RACING")
{
    private const string LastLapsKey = "LastLaps";

    [Inject]
    private Preferences _preferences;
    private RaceTypeSelector? _raceTypes;

    protected override void OnCreated()
    {
        base.OnCreated();
        Listen(Topics.SelectionScreen.LAPS_CHANGED, OnLapsChanged);
    }

    protected override Element Choices() => _raceTypes = new RaceTypeSelector(_preferences.Get(LastLapsKey, 2), Strings);

    protected override void SetModeConfiguration()
    {
        base.SetModeConfiguration();
        LevelManager.Instance.SetRaceMode(_raceTypes!.GetRaceMode());
        LevelManager.Instance.SetRaceLaps(_raceTypes.GetLapNumber());
    }

    private void OnLapsChanged(int laps)
    {
        if (!IsOpen)
            return;

        _preferences.Set(LastLapsKey, laps);
        Maps.DisplayBestTime(laps);
    }
}
