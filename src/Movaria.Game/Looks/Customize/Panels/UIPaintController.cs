/*
 * Links the colour controls to the bus in both directions. Picks are published, while colours that
 * arrive go to Show, which reports nothing and so sends no echo.
 */
using Movaria.Game.Looks.Paint;

namespace Movaria.Game.Looks.Customize.Panels;

/// <summary>Ready-made colours, the picker, and a slider for each property of the chosen surface.</summary>
public sealed class UIPaintController : UIBaseCustomizationEditPanel
{
    private readonly Column _sliders = new(Space.Xs) { Height = 100 };
    private readonly MessagingBase _bus;

    public UIPaintController(MessagingBase bus)
    {
        _bus = bus;
        var colors = new ColorChoice();
        colors.Picked += color => bus.Publish(Topics.Customization.PICKER_COLOR_CHANGED, color);
        Add(new Column(Space.M) { colors, _sliders });
        bus.Subscribe(Topics.Customization.COLORED_BODY_PART_CHANGED, OnColoredBodyPartChanged);
        bus.Subscribe(Topics.Customization.SET_PICKER_COLOR, colors.Show);
    }

    private void OnColoredBodyPartChanged(ColoredBodyPart part)
    {
        // The old sliders belong to the previous part's properties; a part without any leaves the
        // column empty.
        _sliders.Clear();
        foreach (var property in part.FloatProperties)
            _sliders.Add(new UIPaintPropertySlider(property, _bus));
    }
}
