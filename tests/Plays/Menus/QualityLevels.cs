/*
 * Pictures one street at qualities 0 to 3 and then in two colour looks, with the draw and triangle
 * counts noted for each quality. Only the statistics key is checked; the pictures need a person's
 * eye, which is why the play stays out of CI.
 */
using Movaria.Game.FreeRide;
using Movaria.Game.Menus.SettingsScreens;
using Movaria.Game.Options;
using Movaria.Game.Options.Quality;
using Movaria.Rendering;

namespace Movaria.Plays.Menus;

/// <summary>One street at each quality and in each colour look, to be judged by eye, with the statistics on.</summary>
internal sealed class QualityLevels : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await player.Open<FreeRideOpening>();
        await player.Press(StatsController.ToggleKey);
        player.Check("the key shows the statistics", player.Sees("Statistics"));
        var editor = player.Game.Get<SettingsEditor>();
        await player.Wait(2);
        // The loop ends on quality 3 and nothing sets it back, so both colour looks are taken at
        // that quality.
        for (int quality = 0; quality < 4; quality++)
        {
            // The wait after this gives the change time to reach the screen before the picture and
            // the counts are taken.
            editor.OnQualitySettingsChanged(quality);
            await player.Wait(0.6f);
            await player.Picture($"quality-{quality}");
            var drawn = player.Game.Get<Renderer>().Statistics;
            player.Note($"quality {quality}: {drawn.DrawCalls} draws, {drawn.Triangles} triangles");
        }

        foreach (var look in (PostProcessingPresetType[])[PostProcessingPresetType.Vibrant, PostProcessingPresetType.Noir])
        {
            editor.ChangePicture(settings => settings.PostProcessingPreset = (int)look);
            await player.Picture(look.ToString());
        }
    }
}
