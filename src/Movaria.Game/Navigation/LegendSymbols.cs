using Movaria.Game.Texts;

namespace Movaria.Game.Navigation;

/// <summary>What the signs on the map stand for.</summary>
internal sealed class LegendSymbols() : LegendTab(place: 0, Symbol.MapLegend)
{
    public override string TextKey => "ACTION_MAP";

    /// <summary>A map without signs, such as a race track, has no page for them.</summary>
    public override bool IsThere => Markers.Any();

    private static IEnumerable<NavigationElement> Markers =>
        GameHost.Current.World.FindAll<NavigationElement>().Where(marker => marker.LegendKey is not null);

    public override Element Build()
    {
        var lines = new Column(Space.S);
        foreach (var marker in Markers.DistinctBy(marker => marker.LegendKey))
            lines.Add(
                new Row(12)
                {
                    marker.Symbol.Icon(22, marker.Colour),
                    new Label(Localized.Text(marker.LegendKey!), TypeScale.Body, Palette.Mist),
                }.Packs(Align.Center)
            );
        return lines;
    }
}
