using Movaria.Engine.Window;
using Movaria.Game.Options;
using Movaria.Game.Saving;
using Movaria.Rendering.Gl;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    public const string FIRST_GAME_ENTRY = "FirstGameEntry";

    /// <summary>The lowest quality with the night.</summary>
    private const int MostWithoutGpu = 1;

    /// <summary>At the first start only: a player who has saved settings keeps them, even if the preferences are lost.</summary>
    private void AutoSetQuality()
    {
        var preferences = _game.Get<Preferences>();
        if (preferences.Get(FIRST_GAME_ENTRY, 0) != 0 || PersistentDataManager.Instance.HadFile<SettingsData>())
            return;

        var table = _game.Get<Assets>().Get<AutoQualitySelectionConfiguration>(AutoQualitySelectionConfiguration.Address);
        // Plays and tests must meet the same game on every machine: an ordinary one.
        var display = _game.Get<Display>();
        var (megabytes, processors) = display.Kind == DisplayKind.Window ? (Desktop.Megabytes, Environment.ProcessorCount) : (8_000, 4);
        int level = table.GetQualityLevel(megabytes, processors);
        if (display.Kind == DisplayKind.Window && GraphicsCard.IsMissing(display.Gl))
            level = Math.Min(level, MostWithoutGpu);
        var settings = SettingsManager.Instance.GetCurrentSettings();
        settings.Quality = level;
        settings.Mirror = level > 1 ? 1 : 0;
        settings.TrafficDensity = level == 0 ? 0 : 0.5f;

        preferences.Set(FIRST_GAME_ENTRY, 1);
        preferences.Save();
        PersistentDataManager.Instance.SaveData<SettingsData>();
        PersistentDataManager.Instance.SaveData();
    }
}
