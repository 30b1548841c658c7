using SkiaSharp;

namespace Movaria.Game.Menus.SettingsScreens;

/// <summary>What a setting is called and what it does, in plain words.</summary>
internal sealed record SettingInfo(Symbol Symbol, string Name, string Help);

/// <summary>A name on the left, the control on the right; the row lights up as a whole and explains itself elsewhere.</summary>
internal class SettingRow : Element
{
    private const float ControlWidth = 440;

    private readonly AnimatedValue _glow;

    public SettingRow(string title, SettingInfo info, Element control)
    {
        Info = info;
        _glow = new AnimatedValue(this, 0);
        (Solid, Height, Padding) = (true, 48, new Edges(20, 0));
        var right = new Element { Width = ControlWidth }.Holding(
            control.Pin(control is Toggle ? Anchor.Right : new Anchor(0, 0.5f, 1, 0.5f, 0.5f, 0.5f))
        );
        Add(new Row(Space.M) { new Label(title, TypeScale.Subheading).Shrinking().Grows(), right });
    }

    public event Action<SettingInfo>? Pointed;

    public SettingInfo Info { get; }

    protected override void OnHover(bool inside) => Point(inside);

    protected override void OnFocusWithin(bool inside) => Point(inside);

    /// <summary>Row by row: a switch is too far aside of the options above it to be their nearest control.</summary>
    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Up or UiKey.Down) || Root?.Focus is not { } focus)
            return;
        var rows = Parent!.Children.OfType<SettingRow>();
        var ahead = e.Key == UiKey.Down ? rows.SkipWhile(row => row != this).Skip(1) : rows.TakeWhile(row => row != this).Reverse();
        if (ahead.Select(focus.FirstIn).FirstOrDefault(control => control is not null) is not { } next)
            return;
        focus.StepTo(next);
        e.Handled = true;
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(12 + 18 * _glow.Value)), Corner.Small);
        if (_glow.Value > 0.01f)
            painter.Fill(SKRect.Create(0, 10, 3, Bounds.Height - 20), Palette.Signal.WithAlpha((byte)(255 * _glow.Value)), 1);
    }

    private void Point(bool inside)
    {
        _glow.To(inside ? 1 : 0, Tempo.Quick);
        if (inside)
            Pointed?.Invoke(Info);
    }
}
