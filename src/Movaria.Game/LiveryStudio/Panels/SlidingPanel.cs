namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>Comes in from a side and leaves to it. Its place in the layout is free as soon as it leaves.</summary>
internal sealed class SlidingPanel : Element
{
    private const float Way = 40;

    private readonly float _x,
        _y;

    /// <param name="x">-1 from the left, 1 from the right.</param>
    /// <param name="y">1 from below.</param>
    public SlidingPanel(Element content, float x, float y)
    {
        (_x, _y) = (x * Way, y * Way);
        Visible = false;
        Add(content);
    }

    public void Slide(bool isIn)
    {
        if (isIn == Visible)
            return;

        Visible = isIn;
        if (!isIn)
            return;

        (ShiftX, ShiftY, Opacity) = (_x, _y, 0);
        WhenAttached(_ =>
        {
            SlideTo(0, 0, Tempo.Panel);
            FadeTo(1, Tempo.Panel);
        });
    }
}
