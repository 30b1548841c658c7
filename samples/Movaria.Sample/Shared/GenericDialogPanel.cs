/*
 * Asks a question in a popup and returns the answer as a task. ShowAsync drops the question still
 * open, stores the new one in _open and shows the buttons it allows; a press goes through
 * OnButtonClicked to Select, which closes the dialog, waits briefly and completes the task. Drop
 * answers with CANCEL when another question or the disabling of the panel cuts in. Whoever takes a
 * question out of _open must complete it, and _open is cleared first so that this happens once.
 */
namespace Movaria.Sample.Shared;

/// <summary>Which buttons a dialog has.</summary>
public readonly record struct ButtonOptions(bool Yes, bool No, bool Ok, bool Close)
{
    public static ButtonOptions OkOnly => new(false, false, true, false);

    public static ButtonOptions OkClose => new(false, false, true, true);

    public static ButtonOptions YesNoClose => new(true, true, false, true);

    /// <summary>The user can only wait.</summary>
    public static ButtonOptions Blocker => default;
}

/// <summary>
/// The numbers are what OnButtonClicked takes. YES is 0, so a default value of this type means YES.
/// </summary>
public enum SelectionOption
{
    YES = 0,
    NO = 1,
    OK = 2,
    CANCEL = 3,
}

/// <summary>
/// Asks the user something. Each question gets its own answer: one that another question replaces, or that loses its
/// panel, is answered with <see cref="SelectionOption.CANCEL"/>.
/// </summary>
public sealed class GenericDialogPanel : PopupPanel
{
    /// <summary>Seconds from the press to the answer, in which the dialog disappears.</summary>
    private const float Pause = 0.5f;

    private readonly Label _title = new Label("", TypeScale.Heading).Shrinking().Named("DialogTitle");
    private readonly Label _message = new Label("", TypeScale.Body, Palette.Mist).Wraps().Named("DialogMessage");
    private readonly Button _closeButton = new Button("", ButtonKind.Quiet, Symbol.Close).Named("DialogClose");
    private readonly Button _yesButton = new Button("Yes", ButtonKind.Primary).Named("DialogYes");
    private readonly Button _noButton = new Button("No").Named("DialogNo");
    private readonly Button _okButton = new Button("OK", ButtonKind.Primary).Named("DialogOk");
    private Question? _open;

    public GenericDialogPanel()
    {
        _closeButton.OnClick(() => OnButtonClicked((int)SelectionOption.CANCEL));
        _yesButton.OnClick(() => OnButtonClicked((int)SelectionOption.YES));
        _noButton.OnClick(() => OnButtonClicked((int)SelectionOption.NO));
        _okButton.OnClick(() => OnButtonClicked((int)SelectionOption.OK));
        Fill(
            new Column(Space.M)
            {
                new Row(Space.M) { _title.Grows(), _closeButton }.Packs(Align.Center),
                _message,
                new Row(Space.M) { _noButton.Grows(), _yesButton.Grows(), _okButton.Grows() },
            }
        );
    }

    /// <summary>Each answer that a user has given.</summary>
    public event Action<SelectionOption>? OnOptionSelected;

    public Task<SelectionOption> ShowAsync(string title, string message) => ShowAsync(title, message, ButtonOptions.OkOnly, showBackground: false);

    /// <summary>For whoever hears the answer through <see cref="OnOptionSelected"/>.</summary>
    public void Show(string title, string message, ButtonOptions buttonOptions, bool showBackground) =>
        ShowAsync(title, message, buttonOptions, showBackground).Forget();

    /// <summary>A question without words can't be asked: it is answered with <see cref="SelectionOption.CANCEL"/>.</summary>
    public Task<SelectionOption> ShowAsync(string title, string message, ButtonOptions buttonOptions, bool showBackground)
    {
        if (title == "" || message == "" || !ActiveAndEnabled)
        {
            // Both ways of listening get the answer, and a question that is already open isn't
            // dropped.
            OnOptionSelected?.Invoke(SelectionOption.CANCEL);
            return Task.FromResult(SelectionOption.CANCEL);
        }

        // Comes before _open is replaced, or the task of the older question would never complete.
        Drop();
        var question = _open = new Question(buttonOptions, new TaskCompletionSource<SelectionOption>());
        (_title.Text, _message.Text, Ground.Tint) = (title, message, showBackground ? Palette.Scrim : Palette.Scrim.WithAlpha(0));
        (_yesButton.Visible, _noButton.Visible) = (buttonOptions.Yes, buttonOptions.No);
        (_okButton.Visible, _closeButton.Visible) = (buttonOptions.Ok, buttonOptions.Close);
        Appear();
        return question.Answer.Task;
    }

    public void OnButtonClicked(int selection) => Select((SelectionOption)selection).Forget();

    /// <summary>
    /// Back works only where a close button is offered; under Blocker or OkOnly it does nothing.
    /// </summary>
    public override void OnBack()
    {
        if (_open is { Options.Close: true })
            OnButtonClicked((int)SelectionOption.CANCEL);
    }

    protected override void OnDisabled() => Drop();

    private async Task Select(SelectionOption selection)
    {
        if (_open is not { } question)
            return;
        // From here the question belongs to this call alone: a second press finds _open empty, and
        // a question asked during the pause can't drop this one.
        _open = null;
        Hide();
        // A button that wasn't offered counts as CANCEL: OnButtonClicked(2), which is OK, gives
        // CANCEL under YesNoClose.
        var answer = question.Allows(selection) ? selection : SelectionOption.CANCEL;
        try
        {
            await Wait.Seconds(Pause, UntilDisabled);
        }
        catch (OperationCanceledException)
        {
            // Even a pressed YES turns into CANCEL if the panel is disabled during the pause.
            answer = SelectionOption.CANCEL;
        }

        OnOptionSelected?.Invoke(answer);
        question.Answer.SetResult(answer);
    }

    /// <summary>
    /// Completes only the task; OnOptionSelected isn't raised. _open is cleared before SetResult,
    /// because code awaiting the task may run inside that call and ask the next question, which
    /// must not be cleared here.
    /// </summary>
    private void Drop()
    {
        Hide();
        var dropped = _open;
        _open = null;
        dropped?.Answer.SetResult(SelectionOption.CANCEL);
    }

    private sealed record Question(ButtonOptions Options, TaskCompletionSource<SelectionOption> Answer)
    {
        public bool Allows(SelectionOption selection) =>
            selection switch
            {
                SelectionOption.YES => Options.Yes,
                SelectionOption.NO => Options.No,
                SelectionOption.OK => Options.Ok,
                _ => false,
            };
    }
}
