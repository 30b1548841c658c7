namespace Movaria.Game.Menus;

/// <summary>The clear ground of a panel that leaves the road in sight: a click beside what lies on it closes the panel.</summary>
internal sealed class ClosingGround : Element
{
    private readonly Action _close;

    public ClosingGround(Action close) => (_close, Solid) = (close, true);

    protected override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button == PointerButton.Primary)
            _close();
    }
}
