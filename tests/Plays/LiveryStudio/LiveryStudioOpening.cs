using Movaria.Plays.Looks;

namespace Movaria.Plays.LiveryStudio;

/// <summary>The livery tab, with a car of the player's on the stand.</summary>
internal sealed class LiveryStudioOpening : Opening
{
    public string Car { get; init; } = "veyle";

    public override async Task Open(GameHost game)
    {
        await new CustomizeOpening { Car = Car }.Open(game);
        game.Get<UiRoot>().Layers.Select(layer => layer.Content.Find<ClickControl>("LiveryTab")).First(tab => tab is not null)!.Click();
        await Wait.RealSeconds(Tempo.Panel.Seconds);
    }
}
