namespace Movaria.Interface.Controls;

/// <summary>A key or a button of the gamepad, as hints show it.</summary>
public sealed class KeyCap : Element
{
    private readonly Label _label;

    public KeyCap(string key)
    {
        Height = 24;
        MinWidth = 26;
        Padding = new Edges(8, 0);
        Add(_label = new Label(key, TypeScale.Label).Centered());
    }

    public string Text
    {
        get => _label.Text;
        set => _label.Text = value;
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha(28), Corner.Small);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(60), 1, Corner.Small);
    }
}
