/*
 * Puts every language's own name, a Turkish sentence and a localized button on one screen, then
 * switches the language twice and takes a picture each time.
 */
using Movaria.Game.Texts;

namespace Movaria.Plays.Texts;

/// <summary>Shows the letters of every language in small and capital type, and a button that follows the choice.</summary>
internal sealed class TenLanguages : Play
{
    public override async Task Run(Player player)
    {
        await FontsManager.Initialize();
        var names = new Column(Space.S);
        foreach (var language in Languages.All)
            names.Add(new Row(Space.L) { new Label(language.OwnName()).Wide(200), new Label(language.OwnName(), TypeScale.Heading) });
        var button = Localized.Button("OK_BUTTON", ButtonKind.Primary);
        // Contains both the dotted i and the dotless ı, which Turkish keeps apart in capitals too.
        var dotted = new Label("Sürüşü bitir, ışıkları aç", TypeScale.Heading);
        var content = new Panel
        {
            new Column(Space.L) { names, dotted, button },
        }
            .Pad(Space.L)
            .Pin(Anchor.Center);
        player.Game.World.Create("Languages").Add(new Screen { Content = content });

        foreach (var (code, word) in new[] { ("ko", "확인"), ("tr", "Tamam") })
        {
            player.Game.Get<LocalizationSelector>().ChangeLocale(code);
            // The button was made before the switch, so this shows that existing text is updated.
            player.Check($"the button says {word}", button.Text == word);
            await player.Picture(code);
        }
    }
}
