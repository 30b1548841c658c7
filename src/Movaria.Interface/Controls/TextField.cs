using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>
/// One line that the player can edit, with selection, clipboard and the unfinished words of an input method. Who comes
/// by gamepad gets a <see cref="ScreenKeyboard"/>.
/// </summary>
public sealed class TextField : Element, ITicker
{
    private const float Inset = 14,
        BlinkSeconds = 0.53f;
    private static readonly TextStyle Style = TypeScale.Body;
    private readonly EditedText _line;
    private readonly AnimatedValue _focus;
    private readonly ShapedText _placeholder;
    private ShapedText? _shown;
    private ScreenKeyboard? _keyboard;
    private string _composing = "";
    private int _composingCaret;
    private float _scroll,
        _sinceTouch;
    private bool _isSelecting;

    public TextField(string text = "", string placeholder = "", int maxLength = 120)
    {
        _line = new EditedText(text, maxLength);
        _placeholder = TextShaper.Shape(placeholder, Style);
        _focus = new AnimatedValue(this, 0);
        Height = 44;
        MinWidth = 120;
        Solid = true;
    }

    /// <summary>Shows dots, and lets nothing be copied: for passwords.</summary>
    public bool IsSecret { get; init; }

    /// <summary>Characters that may be typed; without it, all. For a price: <c>char.IsAsciiDigit</c>.</summary>
    public Func<char, bool>? Allows { get; init; }
    public string Text => _line.Text;
    public event Action<string>? Changed;

    /// <summary>The player has pressed Enter.</summary>
    public event Action<string>? Submitted;

    /// <summary>The player begins or ends editing.</summary>
    public event Action<bool>? FocusChanged;
    public override bool Focusable => true;
    public override bool TakesText => true;
    public override bool KeepsPointer => true;
    protected override float Overhang => 6;
    private bool IsEdited => Root?.Focus.Current == this || _keyboard?.Root is not null;
    private bool IsCaretLit => _sinceTouch % (2 * BlinkSeconds) < BlinkSeconds;

    public void Set(string text, bool notify = true)
    {
        if (Text != text)
            Edit(() => _line.Set(text), notify);
    }

    public void Submit() => Submitted?.Invoke(Text);

    public bool Tick(float seconds)
    {
        var before = IsCaretLit;
        _sinceTouch += seconds;
        if (before != IsCaretLit)
            Invalidate();
        return IsEdited;
    }

    protected internal override void OnText(string text)
    {
        _composing = "";
        Edit(() => _line.Insert(string.Concat(text.Where(letter => !char.IsControl(letter) && Allows?.Invoke(letter) != false))));
    }

    protected internal override void OnTextEditing(string text, int caret)
    {
        (_composing, _composingCaret) = (text, Math.Clamp(caret, 0, text.Length));
        Touch();
    }

    protected internal override void OnKey(ref KeyEvent e)
    {
        // While an input method is composing, all keys belong to it.
        e.Handled = _composing.Length > 0 || TryKey(e);
    }

    /// <summary>What the keys of a keyboard and those on the screen do alike.</summary>
    internal bool TryKey(KeyEvent e)
    {
        var (shift, control) = (e.Shift, e.Control);
        switch (e.Key)
        {
            case UiKey.Left or UiKey.Right when e.FromKeyboard:
                Edit(() => _line.Step(e.Key == UiKey.Left ? -1 : 1, control, shift));
                return true;
            case UiKey.Home or UiKey.End:
                Edit(() => _line.MoveTo(e.Key == UiKey.Home ? 0 : Text.Length, shift));
                return true;
            case UiKey.Backspace or UiKey.Delete:
                Edit(() => _line.Erase(e.Key == UiKey.Backspace ? -1 : 1, control));
                return true;
            case UiKey.SelectAll:
                Edit(_line.SelectAll);
                return true;
            case UiKey.Copy or UiKey.Cut:
                if (IsSecret || !_line.IsSelecting)
                    return true;
                Root!.Clipboard.Text = _line.Selected;
                if (e.Key == UiKey.Cut)
                    Edit(() => _line.Insert(""));
                return true;
            case UiKey.Paste:
                OnText(Root!.Clipboard.Text);
                return true;
            case UiKey.Accept when e.FromKeyboard:
                Submit();
                return true;
            case UiKey.Accept:
                _keyboard = new ScreenKeyboard(this);
                _keyboard.Open();
                Root!.AddTicker(this);
                return true;
            default:
                return false;
        }
    }

    protected internal override void OnFocus(bool focused)
    {
        _focus.To(focused ? 1 : 0, Tempo.Quick);
        _composing = "";
        if (focused)
            Root?.AddTicker(this);
        else
            Root?.TextInput?.Stop();
        Touch();
        FocusChanged?.Invoke(focused);
    }

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;
        e.Handled = true;
        _isSelecting = e.Clicks <= 1;
        int index = IndexAt(e.Position);
        if (e.Clicks > 2)
            Edit(_line.SelectAll);
        else if (e.Clicks == 2)
            Edit(_line.SelectWord);
        else
            Edit(() => _line.MoveTo(index));
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        int index = IndexAt(e.Position);
        if (_isSelecting && index != _line.Caret)
            Edit(() => _line.MoveTo(index, selects: true));
    }

    protected internal override void OnPointerUp(ref PointerEvent e) => _isSelecting = false;

    protected internal override void OnPointerCancel() => _isSelecting = false;

    protected override void OnDetached() => _keyboard?.Close();

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Ink.WithAlpha(120), Corner.Small);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(40), 1, Corner.Small);
        if (_focus.Value > 0)
            painter.Outline(LocalBounds, Palette.Signal.WithAlpha((byte)(255 * Math.Clamp(_focus.Value, 0, 1))), 2, Corner.Small);

        var shown = Shown;
        float caret = CaretPlace,
            middle = Bounds.Height / 2,
            baseline = middle + Style.Size * 0.355f;
        var canvas = painter.Canvas;
        canvas.Save();
        canvas.ClipRect(new SKRect(Inset - 2, 0, Bounds.Width - Inset + 2, Bounds.Height));
        canvas.Translate(Inset - _scroll, 0);
        if (_line.IsSelecting && _composing.Length == 0)
        {
            var (start, end) = _line.Selection;
            painter.Fill(new SKRect(shown.Carets[start], middle - 12, shown.Carets[end], middle + 12), Palette.Signal.WithAlpha(80), 2);
        }
        if (Text.Length + _composing.Length == 0)
            painter.Text(_placeholder, 0, baseline, Palette.Fog);
        painter.Text(shown, 0, baseline, Palette.Paper);
        if (_composing.Length > 0)
            painter.Line(shown.Carets[_line.Caret], middle + 11, shown.Carets[_line.Caret + _composing.Length], middle + 11, Palette.Signal, 1.5f);
        if (IsEdited && IsCaretLit)
            painter.Fill(SKRect.Create(caret - 1, middle - 11, 2, 22), Palette.Signal);
        canvas.Restore();
    }

    private ShapedText Shown => _shown ??= TextShaper.Shape((IsSecret ? new string('•', Text.Length) : Text).Insert(_line.Caret, _composing), Style);

    private float CaretPlace => Shown.Carets[_line.Caret + (_composing.Length > 0 ? _composingCaret : 0)];

    private void Edit(Action change, bool notify = true)
    {
        string before = Text;
        change();
        Touch();
        if (notify && Text != before)
            Changed?.Invoke(Text);
    }

    private void Touch()
    {
        _shown = null;
        _sinceTouch = 0;
        float room = Bounds.Width - Inset * 2;
        // Not laid out yet: everything may fit.
        if (room <= 0)
            room = float.MaxValue;
        _scroll = Math.Clamp(Math.Clamp(_scroll, CaretPlace - room, CaretPlace), 0, Math.Max(0, Shown.Width - room));
        Invalidate();
        if (Root is not { } root || root.Focus.Current != this)
            return;
        var caret = ToLayer(SKRect.Create(Inset + CaretPlace - _scroll, 0, 2, Bounds.Height));
        root.TextInput?.Start(new SKRect(caret.Left * root.Scale, caret.Top * root.Scale, caret.Right * root.Scale, caret.Bottom * root.Scale));
    }

    private int IndexAt(SKPoint position)
    {
        float x = FromLayer(position).X - Inset + _scroll;
        var carets = Shown.Carets;
        int index = 0;
        while (index + 1 < carets.Length && x > (carets[index] + carets[index + 1]) / 2)
            index++;
        return Math.Min(index, Text.Length);
    }
}
