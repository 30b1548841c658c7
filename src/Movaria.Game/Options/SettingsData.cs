using Movaria.Game.Saving;

namespace Movaria.Game.Options;

public sealed class SettingsData : IPersistentData
{
    public Settings settings = Settings.DefaultSettings;

    /// <summary>False in records of earlier versions: there the wheel on the screen steered less, and keys and stick the same.</summary>
    public bool MoreSensitivitySteersMore;
}

public sealed class SettingsDataHandler : PersistentDataHandler<SettingsData>
{
    public int GetSpeedUnits() => Data.settings.Units;
}
