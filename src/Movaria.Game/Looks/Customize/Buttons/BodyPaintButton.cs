using Movaria.Game.Looks.Paint;
using Movaria.Game.Texts;
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Buttons;

/// <summary>A surface to paint; its sign has the colour that the surface has now.</summary>
public sealed class BodyPaintButton : SelectableTile
{
    /// <summary>The five of a car with two tones fit beside the paint panel.</summary>
    private const float NarrowWidth = 118;

    private readonly ColoredBodyPart _surface;
    private readonly MessagingBase _bus;

    public BodyPaintButton(ColoredBodyPart surface, MessagingBase bus)
        : base(Localized.Text(CustomizationAnchorsDisplayData.NameKeyOf(surface.Anchor)))
    {
        (_surface, _bus, Name, Width) = (surface, bus, surface.Anchor, NarrowWidth);
        Sign = CustomizationAnchorsDisplayData.SymbolOf(surface.Anchor);
        bus.Subscribe(Topics.Customization.PAINT_BODY_PART_SELECTED, anchor => IsSelected = anchor == surface.Anchor);
        Clicked += () =>
        {
            if (!IsSelected)
                OnSelect();
        };
    }

    // Never so dark that it is lost on its tile.
    protected override SKColor SignColor
    {
        get
        {
            _surface.ColorProperties[0].Color.ToShown().ToHsv(out float hue, out float saturation, out float value);
            return SKColor.FromHsv(hue, saturation, MathF.Max(value, 55));
        }
    }

    public override void Refresh()
    {
        ShowPrice(_surface.Anchor);
        Invalidate();
    }

    public void OnSelect()
    {
        _bus.Publish(Topics.Customization.MATERIAL_ACTIVE_COLOR_PROPERTY_CHANGED, _surface.ColorProperties[0].Keyword.PropertyName);
        _bus.Publish(Topics.Customization.PAINT_BODY_PART_SELECTED, _surface.Anchor);
        _bus.Publish(Topics.Customization.FOCUS_ANCHOR_CAMERA, _surface.Anchor);
    }
}
