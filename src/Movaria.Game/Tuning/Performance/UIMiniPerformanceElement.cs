/*
 * Draws one selectable tile for the tuning rows, either bound to a car part or standing for the
 * engines. A press on a part's tile publishes the part on the bus; the row that holds the tiles
 * hears it and sets IsSelected on each, which recolours icon and outline. Both public constructors
 * go through the private one for the shared layout.
 */
using Movaria.Game.Cars.Performance;
using Movaria.Game.Looks.Customize.Buttons;
using Movaria.Game.Texts;

namespace Movaria.Game.Tuning.Performance;

/// <summary>A small tile: a part with its tiers, or the way to the engines.</summary>
internal sealed class UIMiniPerformanceElement : SelectableButton
{
    private readonly Icon _partImage;
    private readonly TierTicks _tierIndicator = new();

    /// <summary>The tile that leads to the engines.</summary>
    public UIMiniPerformanceElement(Action onPress)
        : this("EngineSwapTile", Symbol.Engine, "ENGINES") => Clicked += onPress;

    public UIMiniPerformanceElement(CarPart carPart, MessagingBase bus)
        : this(carPart.MainCategory + "PartUI", PartSigns.Of(carPart), carPart.MainCategory)
    {
        PartDefinition = carPart;
        _tierIndicator.Show(carPart);
        Clicked += () => bus.Publish(Topics.Performance.TUNING_PART_SELECTED, carPart);
    }

    private UIMiniPerformanceElement(string name, Symbol sign, string titleKey)
    {
        Name = name;
        _partImage = sign.Icon(34, Palette.Fog);
        this.High(96).Pad(Space.S).Grows();
        Add(
            new Column(6)
            {
                _partImage,
                new Label(Localized.Text(titleKey), TypeScale.Subheading).Centered().Shrinking(),
                _tierIndicator.Aligned(Align.Stretch),
            }
                .Packs(Align.Center, Justify.Center)
                .Pin(Anchor.Fill)
        );
    }

    /// <summary>
    /// Null marks the engine tile: the row lights the tile without a part when the engines are
    /// selected.
    /// </summary>
    public CarPart? PartDefinition { get; }

    public void UpdateTierIndicator()
    {
        // The engine tile has no part, so its ticks stay as they are.
        if (PartDefinition is { } part)
            _tierIndicator.Show(part);
    }

    protected override void OnStateChanged() => _partImage.Color = IsSelected ? Palette.Signal : Palette.Fog;

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Asphalt.WithAlpha(235), Corner.Medium);
        // The two parts of the veil add up: with Hover.Value at 1, a selected tile gets an alpha
        // of 28 and another one 14.
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)((IsSelected ? 14 : 0) + 14 * Hover.Value)), Corner.Medium);
        painter.Outline(LocalBounds, IsSelected ? Palette.Signal : Palette.Hairline, IsSelected ? 2 : 1, Corner.Medium);
        PaintRing(painter, Corner.Medium);
    }
}
