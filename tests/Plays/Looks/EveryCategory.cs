using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Plays.Menus;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Plays.Looks;

/// <summary>A picture of each category with one of its choices tried on: for judging icons, views and parts.</summary>
internal sealed class EveryCategory : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        player.FrameSeconds = 1 / 20f;
        // A car with two tones has every surface.
        await new CustomizeOpening { Car = "pip" }.Open(player.Game);
        foreach (string tab in (string[])[EXTERIOR_ANCHOR, INTERIOR_ANCHOR])
        {
            await player.Click(tab);
            foreach (string category in player.Shown().OfType<CarPartButton>().Select(button => button.AnchorId).ToList())
            {
                await player.Click(category);
                if (player.Shown().OfType<SelectableTile>().Take(4).LastOrDefault() is { Name: { } tile })
                    await player.Click(tile);
                if (category == PAINT_ANCHOR)
                    await player.Click("Swatch5");
                await player.Wait(1.5f);
                player.CheckTexts(category);
                await player.Picture(category);
            }
        }
    }
}
