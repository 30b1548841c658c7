using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>Marks its object on all maps while it is active.</summary>
public sealed class NavigationElement : Component
{
    public required Symbol Symbol { get; init; }

    public SKColor Colour { get; set; } = Palette.Signal;

    /// <summary>The key of its line in the legend, if it has one.</summary>
    public string? LegendKey { get; init; }

    /// <summary>What a click on it does, on the large map.</summary>
    public Action? Clicked { get; init; }

    internal int Changes { get; private set; }

    /// <summary>Has it painted anew, in another place or colour. Maps don't look for that by themselves.</summary>
    public void Refresh() => Changes++;

    protected override void OnEnabled() => Publish(Topics.Minimap.ELEMENT_ADDED, this);

    protected override void OnDisabled() => Publish(Topics.Minimap.ELEMENT_REMOVED, this);
}
