namespace Movaria.Interface.Popups;

/// <summary>Shows one popup at a time and keeps the others waiting.</summary>
public sealed class PopupQueue(UiRoot root)
{
    private const float DistantZoom = 0.94f;

    private readonly List<Popup> _waiting = [];
    private Stage? _stage;
    private Element? _focusBefore;

    /// <summary>The last popup has gone.</summary>
    public event Action? Emptied;

    public Popup? Current => _stage?.Popup;

    /// <summary>Keys and gamepad stay inside it.</summary>
    internal Element? Scope => _stage;

    public void Show(Popup popup)
    {
        if (_stage is null)
            Open(popup);
        else
            _waiting.Add(popup);
    }

    /// <summary>Takes a popup away, whether it is shown or still waits.</summary>
    public void Withdraw(Popup popup)
    {
        if (Current == popup)
            CloseCurrent();
        else
            _waiting.Remove(popup);
    }

    /// <returns>False if there is none.</returns>
    internal bool CloseCurrent()
    {
        if (_stage is not { } closing)
            return false;

        _stage = null;
        root.Forget(closing);
        closing.Popup.Content.ZoomTo(DistantZoom, Tempo.Leave);
        closing.Leave();
        root.Play(UiCue.Close);
        closing.Popup.RaiseClosed();
        // The answer may have opened the next one.
        if (_stage is null)
            OpenNext();
        return true;
    }

    private void OpenNext()
    {
        if (_waiting is [var next, ..])
        {
            _waiting.RemoveAt(0);
            Open(next);
            return;
        }

        if (root.Focus.Current is null && _focusBefore is { Root: not null, Visible: true })
            root.Focus.Give(_focusBefore);
        _focusBefore = null;
        Emptied?.Invoke();
    }

    private void Open(Popup popup)
    {
        _focusBefore = root.Focus.Current ?? _focusBefore;
        root.Focus.Give(null);
        root.PopupLayer.Content.Add(_stage = new Stage(popup) { Opacity = 0 });
        _stage.FadeTo(1, Tempo.Panel);
        popup.Content.Zoom = DistantZoom;
        popup.Content.ZoomTo(1, Tempo.Panel);
        root.Play(UiCue.Open);
    }

    private sealed class Stage : Element
    {
        public Stage(Popup popup)
        {
            (Popup, Solid) = (popup, true);
            Add(Plates.Curtain());
            Add(popup.Content);
        }

        public Popup Popup { get; }

        protected internal override void OnPointerDown(ref PointerEvent e)
        {
            // While it comes in, the press is the second half of the double click that opened it.
            if (e.Button == PointerButton.Primary && Opacity == 1 && !Popup.Content.Bounds.Contains(FromLayer(e.Position)))
                Root?.GoBack();
        }
    }
}
