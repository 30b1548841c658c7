/*
 * Checks that texts, numbers and the remembered choice follow the language. The tests change it
 * through LocalizationSelector, which stores a known language in the preferences and reads it from
 * there at the start.
 */
using Movaria.Game.Startup;
using Movaria.Game.Texts;

namespace Movaria.Game.Tests.Texts;

public class LanguageTests
{
    [Fact]
    public void LabelsFollowTheLanguageShownOrNotUntilTheyAreGivenAPlainText()
    {
        using var game = GameSetup.Create();
        var (shown, later, plain) = (Localized.Button("OK_BUTTON"), Localized.Label("OK_BUTTON"), Localized.Label("OK_BUTTON"));
        var screen = game.Get<UiRoot>().Screen.Content.Holding(shown, plain);
        // Setting a text by hand ends the label's tie to its key, so the change of language below
        // passes it by.
        plain.Text = "42";

        game.Get<LocalizationSelector>().ChangeLocale("tr");
        // This label was in no screen when the language changed and has to show the new one all
        // the same.
        screen.Add(later);

        Assert.Equal(("Tamam", "Tamam", "42"), (shown.Text, later.Text, plain.Text));
    }

    /// <summary>
    /// Only 12.5 shows the decimal sign. The whole 12 has no decimals, and 1,200,000.5 loses its
    /// fraction; its groups are parted by spaces in both languages.
    /// </summary>
    [Theory]
    [InlineData("en", "12.50", "12", "1 200 000")]
    [InlineData("de", "12,50", "12", "1 200 000")]
    public void OnlyTheDecimalSignOfNumbersFollowsTheLanguage(string language, params string[] expected)
    {
        using var game = GameSetup.Create();

        game.Get<LocalizationSelector>().ChangeLocale(language);

        Assert.Equal(expected, new[] { 12.5f, 12, 1_200_000.5f }.Select(NumberFormatter.PrettyFormatValue));
    }

    /// <summary>
    /// The game has no language "tlh", so the start falls back to English.
    /// </summary>
    [Theory]
    [InlineData("de", LanguageType.GERMAN)]
    [InlineData("pt-BR", LanguageType.PORTUGUESE)]
    [InlineData("tlh", LanguageType.ENGLISH)]
    public void TheStartSelectsTheRememberedLanguage(string remembered, LanguageType expected)
    {
        using var game = GameSetup.Create();
        game.Get<Preferences>().Set("Language", remembered);

        game.Get<LocalizationSelector>().SetSelectedLanguage();

        Assert.Equal(expected, game.Get<LocalizationSelector>().Current);
    }

    [Fact]
    public void OnlyAKnownLanguageIsRemembered()
    {
        using var game = GameSetup.Create();

        game.Get<LocalizationSelector>().ChangeLocale("fr");
        // The unknown language must not overwrite "fr", which the next start looks up under this
        // key.
        game.Get<LocalizationSelector>().ChangeLocale("tlh");

        Assert.Equal("fr", game.Get<Preferences>().Get("Language", ""));
    }
}
