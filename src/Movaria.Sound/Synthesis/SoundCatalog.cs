/*
 * Gathers the recipes of all prerendered sounds, grouped by output folder, with one folder per
 * playlist.
 */
using Movaria.Sound.Synthesis.City;
using Movaria.Sound.Synthesis.Driving;
using Movaria.Sound.Synthesis.Interface;
using Movaria.Sound.Synthesis.Music;
using Movaria.Sound.Synthesis.Rendering;
using Movaria.Sound.Synthesis.Weather;

namespace Movaria.Sound.Synthesis;

/// <summary>Everything that is rendered ahead of time. Engines, tyres, wind and rain are computed live instead.</summary>
public static class SoundCatalog
{
    /// <summary>
    /// Built once, when the class is first used. The spreads run every source at that moment, but
    /// songs are only wrapped, not rendered.
    /// </summary>
    public static readonly IReadOnlyList<(string Folder, IReadOnlyList<SoundRecipe> Recipes)> Folders =
    [
        ("interface", [.. InterfaceSounds.All()]),
        ("car", [.. CarSounds.All(), .. WarningSounds.All()]),
        ("city", [.. CitySounds.All(), .. RailSounds.All(), .. ServiceSounds.All()]),
        ("weather", [.. WeatherSounds.All()]),
        .. Radio.Playlists().Select(list => ($"music/{list.Folder}", (IReadOnlyList<SoundRecipe>)[.. list.Everything.Select(Recipe)])),
    ];

    /// <summary>
    /// Render sits inside the lambda, so the costly work waits until the recipe is carried out.
    /// </summary>
    private static SoundRecipe Recipe(Song song) => new(song.Name, () => song.Render(), song.Loops, SoundBuilder.MusicQuality);
}
