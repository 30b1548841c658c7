namespace Movaria.Interface.Popups;

/// <summary>A list above everything; any press beside it, or "back", closes it.</summary>
public sealed class FloatingMenu : Element
{
    private Element? _opener;

    public FloatingMenu(Element list)
    {
        Solid = true;
        Add(list);
    }

    public void Open(UiRoot root, Element firstFocus, Element openedBy)
    {
        _opener = openedBy;
        root.Overlay.Content.Add(this);
        root.Popups.PushScope(this);
        root.Focus.Set(firstFocus, root.Focus.RingVisible);
    }

    public void Close()
    {
        if (Root is not { } root)
            return;
        root.Popups.PopScope(this);
        RemoveFromParent();
        if (_opener?.Root is not null)
            root.Focus.Set(_opener, root.Focus.RingVisible);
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
