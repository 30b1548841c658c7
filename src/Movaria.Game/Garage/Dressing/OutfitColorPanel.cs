using Movaria.Game.Looks.Customize.Panels;
using SkiaSharp;
using static Movaria.Game.Core.Constants;

namespace Movaria.Game.Garage.Dressing;

/// <summary>The up to three colours of an outfit, one of which is being changed, and how much it shines.</summary>
public sealed class OutfitColorPanel : UIBaseCustomizationEditPanel
{
    private static readonly string[] Channels = [MATERIAL_R_COLOR, MATERIAL_G_COLOR, MATERIAL_B_COLOR];

    private readonly MessagingBase _bus;
    private readonly Swatch[] _channels;

    /// <param name="bus">Its subscriptions last as long as the screen is open.</param>
    public OutfitColorPanel(MessagingBase bus)
    {
        _bus = bus;
        _channels = [.. Channels.Select(id => new Swatch(SKColors.White, 30).Named($"{id}_Button").OnClick(() => SetColorToModify(id)).Grows())];
        var colors = new ColorChoice();
        colors.Picked += color =>
        {
            Array.Find(_channels, channel => channel.Chosen)?.Color = color;
            bus.Publish(Topics.Customization.PICKER_COLOR_CHANGED_CHARACTER, color);
        };
        var shine = new Slider(0, 1, 0, 0.05f).Named("SmoothnessSlider");
        shine.Changed += value => bus.Publish(Topics.Customization.CHARACTER_SMOOTHNESS, value);
        Add(new Column(Space.M) { new Row(Space.M).Holding(_channels).Gap(Space.Xs, Space.Xs, Space.Xs), colors, Captioned("DRIVER_SHINE", shine) });

        bus.Subscribe(Topics.Customization.SET_PICKER_COLOR, colors.Show);
        bus.Subscribe(Topics.Customization.CHARACTER_SMOOTHNESS_SLIDER, value => shine.Set(value, notify: false));
        bus.Subscribe(Topics.Customization.SEND_ALL_COLORS, shown =>
            (_channels[0].Color, _channels[1].Color, _channels[2].Color) = (shown.R, shown.G, shown.B)
        );
        bus.Subscribe(Topics.Customization.SET_ALL_COLOR_BUTTON_STATES, shown =>
            (_channels[0].Visible, _channels[1].Visible, _channels[2].Visible) = (shown.R, shown.G, shown.B)
        );
    }

    /// <summary>The one that the picker changes from now on.</summary>
    public void SetColorToModify(string colorId)
    {
        for (int i = 0; i < Channels.Length; i++)
            _channels[i].Chosen = Channels[i] == colorId;
        _bus.Publish(Topics.Customization.CHARACTER_MATERIAL_ID, colorId);
    }

    /// <summary>Other clothes are on: their first colour is the one to change.</summary>
    public void StartAnew() => SetColorToModify(Channels[0]);
}
