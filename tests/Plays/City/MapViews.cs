/*
 * Opens the city with the map named by the subclass and has PictureOf photograph each view in that
 * map's description, with the walkers' looks made beforehand. A map without views gives no
 * pictures.
 */
using Movaria.Game.City;
using Movaria.Game.City.Traffic;

namespace Movaria.Plays.City;

/// <summary>Photographs the views that a map's description names. A line below makes a play for another map.</summary>
internal abstract class MapViews(string map) : Play
{
    public override bool RunsInCi => false;

    public override async Task Run(Player player)
    {
        await new CityOpening { Map = map }.Open(player.Game);
        await player.Game.Get<WalkerLooks>().Make();
        foreach (var view in CityMap.Instance.Generated.Plan.Map.Views)
            await player.PictureOf(view);
    }
}

/// <summary>
/// The name goes to CityOpening as it stands, so it must be spelled just as the map is.
/// </summary>
internal sealed class ChicagoViews() : MapViews("Chicago");

internal sealed class MadridViews() : MapViews("Madrid");

internal sealed class MontrealViews() : MapViews("Montreal");

internal sealed class HighwayUsaViews() : MapViews("Highway_USA");

internal sealed class HighwayEuropeViews() : MapViews("Highway_Europe");

internal sealed class OutsideGermanyViews() : MapViews("outsideGermany");

internal sealed class OutsideUsaViews() : MapViews("outsideUSA");
