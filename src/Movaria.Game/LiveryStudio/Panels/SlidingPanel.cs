namespace Movaria.Game.LiveryStudio.Panels;

/// <summary>Slides in from a side and out to it. Once it is out, its place in the layout is free.</summary>
internal sealed class SlidingPanel : Element
{
    private const float Way = 40;

    private readonly float _x,
        _y;
    private readonly AnimatedValue _shown;

    /// <param name="x">-1 from the left, 1 from the right.</param>
    /// <param name="y">1 from below.</param>
    public SlidingPanel(Element content, float x, float y, bool isIn = false)
    {
        (_x, _y) = (x * Way, y * Way);
        _shown = new AnimatedValue(this, isIn ? 1 : 0, Place);
        (IsIn, Inert) = (isIn, !isIn);
        Place(_shown.Value);
        Add(content);
    }

    public bool IsIn { get; private set; }

    /// <summary>One that is still on its way turns back.</summary>
    public void Slide(bool isIn)
    {
        (IsIn, Inert) = (isIn, !isIn);
        Visible |= isIn;
        _shown.To(isIn ? 1 : 0, isIn ? Tempo.Panel : Tempo.Leave);
    }

    private void Place(float shown)
    {
        (ShiftX, ShiftY, Opacity) = (_x * (1 - shown), _y * (1 - shown), Math.Clamp(shown, 0, 1));
        Visible = IsIn || shown > 0.001f;
    }
}
