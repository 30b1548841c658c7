using Movaria.Game.Saving;

namespace Movaria.Game.Options;

public sealed class SettingsData : IPersistentData
{
    public Settings settings = Settings.DefaultSettings;
}

public sealed class SettingsDataHandler : PersistentDataHandler<SettingsData>
{
    public int GetSpeedUnits() => Data.settings.Units;
}
