namespace Movaria.Game.Hud;

/// <summary>Where other features put their displays. Each is a column; the HUD moves it out of the way of its controls.</summary>
public sealed class HudPlaces
{
    /// <summary>Bottom left, or under the lesson hint while wheel and pedals are on the screen. About 230 wide.</summary>
    public Column Minimap { get; } = new Column(Space.S).Packs(Align.Start).Named("MinimapPlace");

    /// <summary>Over the small map, or beside it where that would push the map onto other controls.</summary>
    public Element Sensors { get; } = new();

    /// <summary>Top left.</summary>
    public Column LessonHint { get; } = new Column(Space.S).Packs(Align.Start).Named("LessonHintPlace");

    /// <summary>Top right, over the toasts.</summary>
    public Column Mistakes { get; } = new Column(Space.S).Packs(Align.End).Named("MistakesPlace");
}
