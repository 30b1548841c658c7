/*
 * Puts ready-made swatches above a colour picker and reports both through one event. A click on a
 * swatch and a change in the picker both end in Pick, which marks the matching swatch before it
 * raises Picked. Show is the way in for colours set from outside.
 */
using SkiaSharp;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Ready-made colours over a picker for all others.</summary>
public sealed class ColorChoice : Element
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
    private readonly HSVColorPicker _picker;

    public ColorChoice(float pickerDiameter = HSVColorPicker.Diameter)
    {
        _picker = new HSVColorPicker(pickerDiameter);
        _picker.OnColorChanged += Pick;
        foreach (var (index, paint) in Paints.Index())
        {
            _swatches.Add(
                new Swatch(paint, 28)
                    .Named($"Swatch{index}")
                    .OnClick(() =>
                    {
                        // SetColor raises no event, so Pick has to be called as well, or the click
                        // would be neither marked nor reported.
                        _picker.SetColor(paint);
                        Pick(paint);
                    })
            );
        }

        Add(new Column(Space.M) { _swatches.Gap(Space.Xs, Space.Xs, Space.Xs), _picker.Aligned(Align.Center) });
    }

    /// <summary>For every colour that the player picks.</summary>
    public event Action<SKColor>? Picked;

    /// <summary>Shows a colour without reporting it.</summary>
    public void Show(SKColor color)
    {
        _picker.SetColor(color);
        Mark(color);
    }

    private void Pick(SKColor color)
    {
        Mark(color);
        Picked?.Invoke(color);
    }

    private void Mark(SKColor color)
    {
        // Colours must match exactly, alpha included; a picked colour one step away from a swatch
        // leaves none marked.
        foreach (var swatch in _swatches.Children.Cast<Swatch>())
            swatch.Chosen = swatch.Color == color;
    }
}
