using Movaria.SoundTool.City;
using Movaria.SoundTool.Driving;
using Movaria.SoundTool.Interface;
using Movaria.SoundTool.Music;
using Movaria.SoundTool.Places;
using Movaria.SoundTool.Rendering;
using Movaria.SoundTool.Weather;

namespace Movaria.SoundTool;

/// <summary>Everything that is rendered ahead of time. Engines, tyres, wind and rain are computed live instead.</summary>
public static class SoundCatalog
{
    public static readonly IReadOnlyList<(string Folder, IReadOnlyList<SoundRecipe> Recipes)> Folders =
    [
        ("interface", [.. InterfaceSounds.All(), .. ShopSounds.All()]),
        ("car", [.. CarSounds.All(), .. WarningSounds.All(), .. RoadSounds.All()]),
        ("city", [.. CitySounds.All(), .. RailSounds.All(), .. ServiceSounds.All(), .. StirredSounds.All(), .. Sirens.All()]),
        ("places", [.. PlaceSounds.All()]),
        ("machines", [.. MachineSounds.All()]),
        ("weather", [.. WeatherSounds.All()]),
        .. Songs().GroupBy(FolderOf).Select(folder => (folder.Key, (IReadOnlyList<SoundRecipe>)[.. folder.Select(Recipe)])),
    ];

    // A song is found by being there, and lies in the folder that is named like its own.
    private static IEnumerable<Song> Songs() =>
        typeof(Song)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Song)) && !type.IsAbstract)
            .Select(type => (Song)Activator.CreateInstance(type)!);

    private static string FolderOf(Song song) => $"music/{song.GetType().Namespace!.Split('.')[^1].ToLowerInvariant()}";

    private static SoundRecipe Recipe(Song song) => new(song.Name, song.Render, song.Loops, SoundBuilder.MusicQuality);
}
