namespace Movaria.Game.Tuning.Performance;

/// <summary>Tiles below the car, and the chosen one with its price in a panel beside it.</summary>
internal sealed class PerformancePage : Element
{
    private readonly UIPerformanceFooter _tiles;
    private readonly UIDetailedPerformanceElement _panel;

    // The tiles come first, so that the focus begins on the chosen one.
    public PerformancePage(UIPerformanceFooter tiles, UIDetailedPerformanceElement panel)
    {
        (_tiles, _panel) = (tiles, panel);
        Add(tiles);
        Add(panel);
        // The next tier has its price on the same button. Who presses once too often hasn't chosen that one yet.
        panel.Upgraded += () => Root?.Focus.Give(tiles.Chosen);
    }

    // Most tiles are far from the panel, so keys lead straight from one to the other. The confirm key comes here from the
    // tile that is chosen already, and goes on to what is on offer.
    protected override void OnKey(ref KeyEvent e)
    {
        if (Root?.Focus is not { Current: { } focused } focus)
            return;

        switch (e.Key)
        {
            case UiKey.Up or UiKey.Accept when focused.IsInside(_tiles) && _panel.Offer is { } offer:
                focus.StepTo(offer);
                break;
            case UiKey.Down when focused.IsInside(_panel):
                if (!focus.TryStepWithin(_panel, e.Key))
                    focus.StepTo(_tiles.Chosen);
                break;
            // As from the parts of a category.
            case UiKey.Back when focus.RingVisible && focused.IsInside(_panel):
                focus.StepTo(_tiles.Chosen);
                break;
            default:
                return;
        }

        e.Handled = true;
    }
}
