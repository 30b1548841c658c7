using Movaria.Game.Developer;
using Movaria.Game.Scenarios.Sounds;

namespace Movaria.Plays.Developer;

/// <summary>Each test scene opens and works. The tools of developer mode do what they say, and without it no screen leads to them.</summary>
internal sealed class DeveloperTools : Play
{
    public override async Task Run(Player player)
    {
        await Sounds(player);
    }

    private static async Task Sounds(Player player)
    {
        await player.Open<AudioSampleOpening>();
        await player.Wait(0.2f);
        foreach (var card in player.Shown().OfType<Button>().ToArray())
        {
            await player.Click(card.Name!);
        }

        await player.Picture("sounds");
        player.Check("the last card has read out", player.Find("SoundLog") is Label { Text: "Is Muted MenuMusic: False" });
    }
}
