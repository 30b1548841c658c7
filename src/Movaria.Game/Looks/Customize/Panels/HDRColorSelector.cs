/*
 * Builds the controls for one cabin light and sends their changes over the bus. Constructing it
 * already publishes the active colour property and the selected part. The light needs at least one
 * colour and one float property.
 */
using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Hue and strength of a light in the cabin.</summary>
public sealed class HDRColorSelector : Panel
{
    /// <summary>
    /// Seven stops close the circle, as both 0/6 and 6/6 are red.
    /// </summary>
    private static readonly Brush Rainbow = Brush.Linear(0, [.. Enumerable.Range(0, 7).Select(i => HueCircle.ColorOf(i / 6f))]);

    public HDRColorSelector(ColoredBodyPart light, MessagingBase bus)
    {
        var emission = light.ColorProperties[0];
        emission.Color.ToShown().ToHsv(out float degrees, out _, out _);
        // One step of 1/36 is ten degrees of hue.
        var hue = new Slider(0, 1, degrees / 360, 1 / 36f) { Name = "Hue", Track = Rainbow };
        hue.Changed += value => bus.Publish(Topics.Customization.PICKER_COLOR_CHANGED, HueCircle.ColorOf(value));
        this.Wide(480)
            .Pad(Space.L, Space.M)
            .Add(
                new Column(Space.Xs)
                {
                    UIBaseCustomizationEditPanel.Captioned("PAINT_HUE", hue),
                    new UIPaintPropertySlider(light.FloatProperties[0], bus),
                }
            );
        Solid = true;

        bus.Publish(Topics.Customization.MATERIAL_ACTIVE_COLOR_PROPERTY_CHANGED, emission.Keyword.PropertyName);
        bus.Publish(Topics.Customization.PAINT_BODY_PART_SELECTED, light.Anchor);
    }
}
