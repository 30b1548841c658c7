namespace Movaria.Interface.Controls;

/// <summary>A thin line between groups.</summary>
public sealed class Divider : Element
{
    public Divider() => Height = 1;

    protected override void Paint(Painter painter) => painter.Fill(LocalBounds, Palette.Hairline);
}
