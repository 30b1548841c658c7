namespace Movaria.Interface.Popups;

/// <summary>Lies above everything and has all input, until a press beside it or "back" closes it.</summary>
public class FloatingMenu : Element
{
    private readonly Element _opener;

    public FloatingMenu(Element opener)
    {
        _opener = opener;
        Solid = true;
    }

    /// <param name="first">Gets the focus.</param>
    public void Open(Element first)
    {
        if (_opener.Root is not { } root)
            return;
        root.Overlay.Content.Add(this);
        // The focus scrolls to where it is, and so needs to know.
        root.Overlay.RunLayout();
        root.Focus.Give(first);
        root.Play(UiCue.Open);
    }

    /// <summary>Gives the focus back to what has opened it.</summary>
    public void Close()
    {
        if (Root is not { } root)
            return;
        RemoveFromParent();
        root.Play(UiCue.Close);
        if (_opener.Root is not null)
            root.Focus.Give(_opener);
    }

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        e.Handled = true;
        Close();
    }

    protected internal override void OnKey(ref KeyEvent e)
    {
        if (e.Key != UiKey.Back)
            return;
        e.Handled = true;
        Close();
    }
}
