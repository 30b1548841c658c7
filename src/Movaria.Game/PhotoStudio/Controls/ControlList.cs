/*
 * Builds a page row by row: each method makes a control, shows its present value, connects its
 * change event to the given setter, adds the row to Rows and returns the list for chaining. The
 * name serves both to find the control and to look up its title.
 */
using Movaria.Game.Looks.Customize.Panels;
using SkiaSharp;

namespace Movaria.Game.PhotoStudio.Controls;

/// <summary>The rows of one page of the studio's controls. A control's name is also that of its text, after "STUDIO_".</summary>
internal sealed class ControlList(Strings strings)
{
    // Clear of the list's scroll bar.
    public Column Rows { get; } = new Column(Space.S).Pad(0, 0, 10, 0);

    public ControlList Switch(string name, bool isOn, Action<bool> set)
    {
        var toggle = new Toggle(isOn).Named(name);
        toggle.Changed += set;
        Rows.Add(
            new Row(Space.S) { Title(name).Grows(), toggle }
                .Packs(Align.Center)
                .High(34)
        );
        return this;
    }

    /// <param name="write">Turns the value into what is shown beside the title.</param>
    public ControlList Amount(string name, float least, float most, float value, Action<float> set, Func<float, string>? write = null)
    {
        // The default text is the share of the range, not the value itself: 1 on a range from 0 to
        // 4 shows 25 %. Where 1 should read as 100 %, the caller passes its own writer.
        write ??= shown => $"{MathF.Round((shown - least) / (most - least) * 100)} %";
        var figure = new Label(write(value), TypeScale.Small, Palette.Mist).RightAligned();
        var slider = new Slider(least, most, value).Named(name);
        slider.Changed += moved =>
        {
            // The figure follows the slider's own value; it doesn't read back what the setter made
            // of it.
            figure.Text = write(moved);
            set(moved);
        };
        Rows.Add(new Column { new Row(Space.S) { Title(name).Grows(), figure }.Packs(Align.Center), slider });
        return this;
    }

    public ControlList Colour(string name, SKColor value, Action<SKColor> set)
    {
        var picker = new HSVColorPicker().Named(name);
        // The colour is set before the handler is attached, so that showing the present value
        // doesn't call the setter.
        picker.SetColor(value);
        picker.OnColorChanged += set;
        Rows.Add(new Column(Space.S) { Title(name), picker.Aligned(Align.Center) }.Gap(top: Space.S, bottom: Space.M));
        return this;
    }

    public ControlList Beside(string name, params ReadOnlySpan<Element> controls)
    {
        Rows.Add(
            new Column(Space.S) { Title(name), new Row(Space.S).Packs(Align.Center, Justify.Center).Holding([.. controls]) }.Gap(bottom: Space.S)
        );
        return this;
    }

    private Label Title(string name) => new Label(strings.Get("STUDIO_" + name), TypeScale.BodyStrong).Shrinking();
}
