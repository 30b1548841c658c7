namespace Movaria.Game.Garage.Elements;

/// <summary>Takes left and right for itself from all controls inside that have no use for them.</summary>
internal sealed class SidewaysKeys(Action left, Action right) : Element
{
    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Left or UiKey.Right))
            return;
        e.Handled = true;
        Root?.Play(UiCue.Slide);
        (e.Key == UiKey.Left ? left : right)();
    }
}
