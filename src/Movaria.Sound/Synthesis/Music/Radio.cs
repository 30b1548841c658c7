/*
 * Lists the music of the game: three stations and the menu music, each a Playlist with its songs
 * and folder. Radio.Playlists builds the lists, and SoundCatalog walks through Everything of each
 * one to turn songs and idents into recipes. A song that isn't listed here gets no recipe by that
 * path.
 */
using Movaria.Sound.Synthesis.Music.Songs.Afterglow;
using Movaria.Sound.Synthesis.Music.Songs.Gravel;
using Movaria.Sound.Synthesis.Music.Songs.Idents;
using Movaria.Sound.Synthesis.Music.Songs.Menu;
using Movaria.Sound.Synthesis.Music.Songs.Velvet;

namespace Movaria.Sound.Synthesis.Music;

/// <param name="Folder">Where its files lie below the music folder.</param>
/// <param name="Ident">A few seconds that say which station this is; menus have none.</param>
public sealed record Playlist(string Name, string Slogan, string Folder, IReadOnlyList<Song> Songs, Song? Ident = null)
{
    /// <summary>
    /// The ident comes last and Songs itself stays unchanged, so code that should play only music
    /// can keep using Songs. Afterglow, for example, has 7 songs but yields 8 entries here; the
    /// menus have no ident and yield just their 9 songs.
    /// </summary>
    public IEnumerable<Song> Everything => Ident == null ? Songs : Songs.Append(Ident);
}

/// <summary>What plays in cars and menus.</summary>
public static class Radio
{
    /// <summary>
    /// Creates new song objects on each call, so keep the result if you need to compare songs by
    /// reference. Folder becomes part of the output path, as in "music/velvet", and changing it
    /// moves the rendered files. The lists add up to 32 recipes, idents included.
    /// </summary>
    public static IReadOnlyList<Playlist> Playlists() =>
        [
            new(
                "Afterglow",
                "Night drive and electronic",
                "afterglow",
                [
                    new GlassTunnel(),
                    new UltravioletCoast(),
                    new StaticHearts(),
                    new LastExitBeforeDawn(),
                    new CircuitRunner(),
                    new PolaroidSky(),
                    new RedlineHorizon(),
                ],
                new AfterglowIdent()
            ),
            new(
                "Velvet Avenue",
                "Funk, soul and disco",
                "velvet",
                [
                    new ButterOnTheBassline(),
                    new RollerRinkSaturday(),
                    new SlowHoney(),
                    new CornerShopStrut(),
                    new GoodNewsRedCar(),
                    new MidnightLaundry(),
                    new SundayBoulevard(),
                ],
                new VelvetIdent()
            ),
            new(
                "Gravel & Chrome",
                "Rock, blues and indie",
                "gravel",
                [new DustOnTheMirror(), new PaperMaps(), new Thunderhead(), new HalfATank(), new PostcardsFromTheCoast(), new NinetyMilesOfMorning()],
                new GravelIdent()
            ),
            new(
                "Menus",
                "In and around D, like the sounds of the interface",
                "menu",
                [
                    new GarageAtDusk(),
                    new FirstLightOnChrome(),
                    new ShowroomBlue(),
                    new SlowLane(),
                    new PaperLanterns(),
                    new OpenRoof(),
                    new RainOnTheSkylight(),
                    new TallWindows(),
                    new LateCheckout(),
                ]
            ),
        ];
}
