namespace Movaria.Game.Menus.Popups;

/// <summary>A message with one button or none, or a question with two. It waits its turn behind other popups.</summary>
public sealed class MessagePopup : ITicker
{
    private readonly UiRoot _root;
    private readonly Popup _popup;
    private readonly Button _yes;
    private bool _isConfirmed;

    internal MessagePopup(UiRoot root, int buttons, string[] texts)
    {
        _root = root;
        _yes = new Button(At(2), ButtonKind.Primary).Named("PopupYes").OnClick(Confirm);
        _popup = new Popup(
            buttons == 0 ? new Dialog(Symbol.TimerOutline, At(0), At(1))
            : buttons == 1 ? new Dialog(Symbol.InformationOutline, At(0), At(1), _yes)
            : new Dialog(Symbol.HelpCircleOutline, At(0), At(1), new Button(At(3)).Named("PopupNo").OnClick(Close), _yes)
        );
        _popup.Closed += () =>
        {
            // However a plain message goes, it has been read.
            (_isConfirmed || buttons == 1 ? Confirmed : Declined)?.Invoke();
            Closed?.Invoke();
        };

        string At(int index) => texts.ElementAtOrDefault(index) ?? "";
    }

    public event Action? Confirmed;

    /// <summary>The second button, "back", or a click beside it.</summary>
    public event Action? Declined;

    public event Action? Closed;

    /// <summary>Asked in each frame: false greys out the first button.</summary>
    public Func<bool>? CanConfirm { get; set; }

    /// <summary>For a "yes" that takes away what can't be brought back.</summary>
    public void Warn() => _yes.Kind = ButtonKind.Danger;

    /// <param name="until">Takes it away without an answer, for a popup that makes no sense without its owner.</param>
    public void Show(CancellationToken until = default)
    {
        if (CanConfirm is not null)
            _yes.WhenAttached(_ => _root.AddTicker(this));
        _root.Popups.Show(_popup);
        var watch = until.Register(() =>
        {
            Confirmed = Declined = null;
            Close();
        });
        Closed += () => watch.Unregister();
    }

    public void Close() => _root.Popups.Withdraw(_popup);

    bool ITicker.Tick(float seconds)
    {
        _yes.Enabled = CanConfirm!();
        return _yes.Root is not null;
    }

    private void Confirm()
    {
        _isConfirmed = true;
        Close();
    }
}
