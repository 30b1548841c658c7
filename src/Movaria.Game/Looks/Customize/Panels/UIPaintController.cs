using Movaria.Game.Core;
using Movaria.Game.Looks.Paint;
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Ready-made colours, the picker, and a slider for each property of the chosen surface.</summary>
public sealed class UIPaintController : UIBaseCustomizationEditPanel
{
    private static readonly SKColor[] Paints =
    [
        0xFFC62A1C,
        0xFFF07A14,
        0xFFF2C431,
        0xFF3F9A3A,
        0xFF1F8A86,
        0xFF1F5FB8,
        0xFF4A3FA0,
        0xFFB02F72,
        0xFFFFFFFF,
        0xFFA9B0B8,
        0xFF4D555F,
        0xFF14171C,
    ];

    private readonly Grid _swatches = Grid.Tiles(6, 10);
    private readonly Column _sliders = new(Space.Xs) { Height = 100 };
    private readonly MessagingBase _bus;

    public UIPaintController(MessagingBase bus)
    {
        _bus = bus;
        var picker = new HSVColorPicker();
        picker.OnColorChanged += Pick;
        foreach (var (index, paint) in Paints.Index())
        {
            _swatches.Add(
                new Swatch(paint, 28)
                    .Named($"Swatch{index}")
                    .OnClick(() =>
                    {
                        picker.SetColor(paint);
                        Pick(paint);
                    })
            );
        }

        Add(new Column(Space.M) { _swatches.Gap(Space.Xs, Space.Xs, Space.Xs), picker.Aligned(Align.Center), _sliders });
        bus.Subscribe(Topics.Customization.COLORED_BODY_PART_CHANGED, OnColoredBodyPartChanged);
        bus.Subscribe(Topics.Customization.SET_PICKER_COLOR, color =>
        {
            picker.SetColor(color);
            Mark(color);
        });
    }

    private void Pick(SKColor color)
    {
        Mark(color);
        _bus.Publish(Topics.Customization.PICKER_COLOR_CHANGED, color);
    }

    private void Mark(SKColor color)
    {
        foreach (var swatch in _swatches.Children.Cast<Swatch>())
            swatch.Chosen = swatch.Color == color;
    }

    private void OnColoredBodyPartChanged(ColoredBodyPart part)
    {
        _sliders.Clear();
        foreach (var property in part.FloatProperties)
            _sliders.Add(new UIPaintPropertySlider(property, _bus));
    }
}
