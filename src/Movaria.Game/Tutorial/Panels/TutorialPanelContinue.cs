using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Texts;

namespace Movaria.Game.Tutorial.Panels;

/// <summary>Is over when its button is pressed, which has the focus from the start.</summary>
public abstract class TutorialPanelContinue : BaseTutorialPanel
{
    /// <summary>Among the pages before the first drive; none where it is looked up by itself.</summary>
    internal PagePlace Place { get; set; }

    public override void OnBackPressed() => Place.GoBack?.Invoke();

    protected Button ContinueButton(string textKey = "TUTORIAL_CONTINUE") =>
        Focused(new Button(Text(textKey), ButtonKind.Primary, Symbol.ArrowRightBold).Named("Continue").OnClick(Complete));
}

/// <summary>All languages under their own names; the game follows at once.</summary>
public sealed class TutorialPanelLanguageSelect : TutorialPanelContinue
{
    [Inject]
    private SettingsEditor _settings;

    protected override Element Build()
    {
        var tiles = Grid.Tiles(2, 10);
        foreach (var language in Languages.All)
        {
            var tile = new LanguageTile(language, language == _settings.Language, Strings) { Height = 70 };
            tiles.Add(tile.OnClick(() => _settings.OnLanguageSettingsChanged(language)));
        }

        return new TutorialPage(Place, Text("SETTINGS_LANGUAGE"), null, tiles, ContinueButton(), Strings)
        {
            Chosen = tiles.Find<LanguageTile>($"{_settings.Language}"),
        };
    }

    protected override void OnClose()
    {
        _settings.Save();
        base.OnClose();
    }
}
