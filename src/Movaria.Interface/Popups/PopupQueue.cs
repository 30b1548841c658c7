namespace Movaria.Interface.Popups;

/// <summary>Shows one popup at a time and keeps the others waiting. Also knows where keys may go.</summary>
public sealed class PopupQueue(UiRoot root)
{
    private readonly List<Popup> _waiting = [];
    private readonly List<Element> _scopes = [];
    private Popup? _current;
    private Element? _stage,
        _focusBefore;

    /// <summary>The last popup has gone.</summary>
    public event Action? Emptied;

    public Popup? Current => _current;
    internal Element? Scope => _scopes.Count > 0 ? _scopes[^1] : null;

    public void Show(Popup popup)
    {
        if (_current is null)
        {
            Open(popup);
            return;
        }
        var index = _waiting.FindIndex(other => other.Priority < popup.Priority);
        _waiting.Insert(index < 0 ? _waiting.Count : index, popup);
    }

    public void Close()
    {
        if (_current is not { } closing || _stage is null)
            return;
        PopScope(_stage);
        _stage.RemoveFromParent();
        _current = null;
        _stage = null;
        root.Play(UiCue.Close);
        closing.RaiseClosed();
        if (_current is null && _waiting.Count > 0)
        {
            var next = _waiting[0];
            _waiting.RemoveAt(0);
            Open(next);
        }
        else if (_current is null)
        {
            if (root.Focus.Current is null && _focusBefore?.Root is not null)
                root.Focus.Set(_focusBefore, root.Focus.RingVisible);
            _focusBefore = null;
            Emptied?.Invoke();
        }
    }

    /// <summary>Takes a popup away, whether it is shown or still waits.</summary>
    public void Withdraw(Popup popup)
    {
        if (_current == popup)
            Close();
        else
            _waiting.Remove(popup);
    }

    internal bool GoBack()
    {
        if (_current is null)
            return false;
        if (_current.Dismissible)
            Close();
        return true;
    }

    internal void PushScope(Element scope) => _scopes.Add(scope);

    internal void PopScope(Element scope) => _scopes.Remove(scope);

    private void Open(Popup popup)
    {
        _current = popup;
        _focusBefore = root.Focus.Current ?? _focusBefore;
        root.Focus.Set(null, root.Focus.RingVisible);
        var backdrop = new Panel(PanelLook.Glass)
        {
            Tint = Palette.Scrim,
            Edge = false,
            Radius = 0,
        };
        _stage = new Stage(this) { backdrop, popup.Content };
        root.PopupLayer.Content.Add(_stage);
        PushScope(_stage);
        _stage.Opacity = 0;
        _stage.FadeTo(1, Tempo.Quick);
        popup.Content.Zoom = 0.94f;
        popup.Content.ZoomTo(1, Tempo.Panel);
        root.Play(UiCue.Open);
    }

    private sealed class Stage : Element
    {
        private readonly PopupQueue _queue;

        public Stage(PopupQueue queue)
        {
            _queue = queue;
            Solid = true;
        }

        protected internal override void OnPointerDown(ref PointerEvent e)
        {
            e.Handled = true;
            var content = Children[1];
            if (!content.Bounds.Contains(FromLayer(e.Position)))
                _queue.GoBack();
        }
    }
}
