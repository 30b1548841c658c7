using Movaria.Engine.Window;
using Movaria.Game.Texts;

namespace Movaria.Plays.Menus;

/// <summary>All screens in three shapes of window and in the languages with the longest words and the widest letters.</summary>
internal class EveryScreen : Play
{
    private const float SecondsToRest = 0.7f;

    public override float TimeLimit => 3600;

    protected virtual (int Width, int Height)[] Sizes => [(1280, 720), (2560, 1080), (1024, 768)];

    protected virtual string[] Locales => ["en", "de", "ja", "ru"];

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        player.ExpectInLog("No localized audio clips");
        foreach (var visit in Feature.FindAll<ScreenVisit>(typeof(EveryScreen).Assembly))
        {
            await visit.Opening.Open(player.Game);
            // The photo studio leads back to the garage's screen, but visits of the menus begin in the main menu.
            await player.Wait(Tempo.Panel.Seconds);
            if (player.Sees("UIGarage"))
                await player.Press(Key.Escape);
            foreach (var (width, height) in Sizes)
            {
                foreach (string locale in Locales)
                {
                    player.Game.Get<Display>().Resize(width, height);
                    player.Game.Get<LocalizationSelector>().ChangeLocale(locale);
                    await visit.Walk(player, async screen =>
                    {
                        string name = $"{screen}-{width}-{locale}";
                        await player.Wait(SecondsToRest);
                        player.CheckTexts(name);
                        await player.Picture(name);
                    });
                }
            }
        }
    }
}

/// <summary>The quick look: one picture of each screen.</summary>
internal sealed class EveryScreenOnce : EveryScreen
{
    public override bool RunsInCi => false;

    protected override (int Width, int Height)[] Sizes => [(1280, 720)];

    protected override string[] Locales => ["en"];
}

/// <summary>For translators: all languages in the smallest window.</summary>
internal sealed class EveryLanguage : EveryScreen
{
    public override bool RunsInCi => false;

    protected override (int Width, int Height)[] Sizes => [(1280, 720)];

    protected override string[] Locales => [.. Languages.All.Select(language => language.Code())];
}
