namespace Movaria.Game.Garage.Elements;

/// <summary>
/// Leads the focus through rows of stops, as they lie on the screen. Left and right browse instead where a stop has its row
/// to itself, and while no focus is shown.
/// </summary>
internal sealed class BrowsingKeys(Action left, Action right, params Element[][] rows) : Element
{
    // The control that had the focus when it was switched off. It gets the focus back when it is on again.
    private Element? _missed;

    /// <summary>Whether left and right browse now.</summary>
    public bool Browses =>
        Root?.Focus is not { RingVisible: true, Current: { } focused } || RowOf(focused) is var row && (row < 0 || rows[row].Length == 1);

    /// <summary>Always on, so that keys reach the screen.</summary>
    private Element Last => rows[^1][^1];

    /// <summary>Call it after controls may have been switched off. The focus never falls on a button that the player hasn't chosen.</summary>
    /// <param name="focused">What had the focus before that.</param>
    public void KeepFocus(Element? focused)
    {
        if (Root?.Focus is not { } focus || focused is null || RowOf(focused) < 0)
            return;
        _missed = focused == Last ? _missed : focused;
        focus.Give(_missed is not null && IsOpen(_missed) ? _missed : Last);
    }

    protected override void OnKey(ref KeyEvent e)
    {
        if (Root?.Focus.Current is not { } focused)
            return;
        int row = RowOf(focused);
        int by = e.Key is UiKey.Left or UiKey.Up ? -1 : 1;
        switch (e.Key)
        {
            case UiKey.Left or UiKey.Right when Browses:
                Root.Play(UiCue.Slide);
                (by < 0 ? left : right)();
                break;
            case UiKey.Left or UiKey.Right:
                Element[] open = Array.FindAll(rows[row], IsOpen);
                StepTo(open.ElementAtOrDefault(Array.IndexOf(open, focused) + by));
                break;
            case UiKey.Up or UiKey.Down when row >= 0:
                do row += by;
                while (row >= 0 && row < rows.Length && !Array.Exists(rows[row], IsOpen));
                // Over the first row lies the bar of the whole page.
                if (row < 0)
                    return;
                if (row < rows.Length)
                    StepTo(Array.Find(rows[row], stop => IsOpen(stop) && IsInLine(stop, focused)) ?? Array.FindLast(rows[row], IsOpen));
                break;
            case UiKey.Accept when focused == Last:
                StepTo(Array.Find(rows[0], IsOpen));
                break;
            default:
                return;
        }

        e.Handled = true;
    }

    private static bool IsOpen(Element stop) => stop is { Enabled: true, Visible: true, Focusable: true };

    private static bool IsInLine(Element stop, Element other)
    {
        var (a, b) = (stop.ToLayer(stop.LocalBounds), other.ToLayer(other.LocalBounds));
        return a.Left < b.Right && b.Left < a.Right;
    }

    private int RowOf(Element stop) => Array.FindIndex(rows, row => row.Contains(stop));

    private void StepTo(Element? stop)
    {
        if (stop is null)
            return;
        _missed = null;
        Root!.Focus.StepTo(stop);
    }
}
