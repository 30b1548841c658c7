namespace Movaria.Game.Garage.Elements;

/// <summary>Left and right browse from every control inside that has no use for them; up and down go round the stops.</summary>
internal sealed class BrowsingKeys(Action left, Action right, params Element[] stops) : Element
{
    protected override void OnKey(ref KeyEvent e)
    {
        if (e.Key is not (UiKey.Left or UiKey.Right or UiKey.Up or UiKey.Down) || Root is not { } root)
            return;
        e.Handled = true;
        if (e.Key is UiKey.Left or UiKey.Right)
        {
            root.Play(UiCue.Slide);
            (e.Key == UiKey.Left ? left : right)();
        }
        else if (Array.FindAll(stops, CanTakeFocus) is { Length: > 0 } open)
            root.Focus.StepTo(open[(Array.IndexOf(open, root.Focus.Current) + open.Length + (e.Key == UiKey.Up ? -1 : 1)) % open.Length]);
    }

    /// <summary>Keys reach a screen only through a control that is on: call it after one may have been switched off.</summary>
    /// <param name="focused">What had the focus before that.</param>
    public void KeepFocus(Element? focused)
    {
        if (Root?.Focus is { } focus && focused is not null && stops.Contains(focused) && !CanTakeFocus(focused))
            focus.Give(Array.Find(stops, CanTakeFocus));
    }

    private static bool CanTakeFocus(Element stop) => stop is { Enabled: true, Visible: true, Focusable: true };
}
