using Movaria.Engine.Window;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Game.Saving;

namespace Movaria.Game.Startup;

public sealed partial class Bootstrap
{
    public const string FIRST_GAME_ENTRY = "FirstGameEntry";

    /// <summary>At the first start only: a player who has saved settings keeps them, even if the preferences are lost.</summary>
    private void AutoSetQuality()
    {
        var preferences = _game.Get<Preferences>();
        if (preferences.Get(FIRST_GAME_ENTRY, 0) != 0 || PersistentDataManager.Instance.HadFile<SettingsData>())
        {
            QualityFinder.Resume(_game);
            return;
        }

        var table = _game.Get<Assets>().Get<AutoQualitySelectionConfiguration>(AutoQualitySelectionConfiguration.Address);
        // Plays and tests must meet the same game on every machine: an ordinary one.
        var display = _game.Get<Display>();
        var (megabytes, processors) = display.Kind == DisplayKind.Window ? (Desktop.Megabytes, Environment.ProcessorCount) : (8_000, 4);
        int level = table.GetQualityLevel(megabytes, processors);
        if (QualitySettingsManager.InitGO().IsPlain)
            level = Math.Min(level, QualityFinder.LowestLevel);
        else
            QualityFinder.Begin(_game);
        SettingsManager.Instance.GetCurrentSettings().SetQuality(level);

        preferences.Set(FIRST_GAME_ENTRY, 1);
        preferences.Save();
        PersistentDataManager.Instance.SaveData<SettingsData>();
        PersistentDataManager.Instance.SaveData();
    }
}
