using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>One line of editable text: caret, selection, clipboard, and unfinished words of an input method.</summary>
public sealed class TextField : Element, ITicker
{
    private const float Inset = 14;
    private static readonly TextStyle Style = TypeScale.Body;
    private readonly AnimatedValue _focus;
    private readonly ShapedText _placeholder;
    private string _composing = "";
    private int _caret,
        _anchor,
        _composingCaret;
    private float _scroll,
        _blink;
    private bool _selecting;

    public TextField(string text = "", string placeholder = "", int maxLength = 120)
    {
        Text = text;
        _caret = _anchor = text.Length;
        _placeholder = TextShaper.Shape(placeholder, Style);
        MaxLength = maxLength;
        _focus = new AnimatedValue(this, 0);
        Height = 44;
        MinWidth = 120;
        Solid = true;
    }

    public string Text { get; private set; }
    public int MaxLength { get; }
    public (int Start, int End) Selection => (Math.Min(_caret, _anchor), Math.Max(_caret, _anchor));
    public event Action<string>? Changed;
    public event Action<string>? Submitted;
    public override bool Focusable => true;
    public override bool TakesText => true;
    public override bool KeepsPointer => true;
    protected override float Overhang => 6;

    public void Set(string text, bool notify = true)
    {
        if (Text == text)
            return;
        Text = text;
        _caret = _anchor = Math.Min(_caret, text.Length);
        Invalidate();
        if (notify)
            Changed?.Invoke(text);
    }

    protected internal override void OnFocus(bool focused)
    {
        _focus.To(focused ? 1 : 0, Tempo.Quick);
        _composing = "";
        _blink = 0;
        if (!focused)
        {
            Root?.TextInput?.Stop();
            return;
        }
        Root?.AddTicker(this);
        ReportCaret();
    }

    protected internal override void OnText(string text)
    {
        _composing = "";
        var (start, end) = Selection;
        text = string.Concat(text.Where(c => !char.IsControl(c)));
        var room = MaxLength - (Text.Length - (end - start));
        if (text.Length > room)
            text = text[..Math.Max(0, room)];
        Replace(start, end, text);
    }

    protected internal override void OnTextEditing(string text, int caretInText)
    {
        _composing = text;
        _composingCaret = Math.Clamp(caretInText, 0, text.Length);
        Touch();
    }

    protected internal override void OnKey(ref KeyEvent e)
    {
        // While an input method is composing, the arrow and delete keys belong to it.
        if (_composing.Length > 0)
        {
            e.Handled = true;
            return;
        }
        var (start, end) = Selection;
        var handled = true;
        switch (e.Key)
        {
            // The keys that turn pages are letters here.
            case UiKey.PageLeft or UiKey.PageRight when e.FromKeyboard:
                break;
            case UiKey.Left when e.FromKeyboard:
                MoveTo(
                    !e.Shift && start != end ? start
                        : e.Control ? WordEdge(-1)
                        : _caret - 1,
                    e.Shift
                );
                break;
            case UiKey.Right when e.FromKeyboard:
                MoveTo(
                    !e.Shift && start != end ? end
                        : e.Control ? WordEdge(1)
                        : _caret + 1,
                    e.Shift
                );
                break;
            case UiKey.Home:
                MoveTo(0, e.Shift);
                break;
            case UiKey.End:
                MoveTo(Text.Length, e.Shift);
                break;
            case UiKey.Backspace:
                Replace(start == end ? Math.Max(0, e.Control ? WordEdge(-1) : Step(-1)) : start, end, "");
                break;
            case UiKey.Delete:
                Replace(start, start == end ? Math.Min(Text.Length, e.Control ? WordEdge(1) : Step(1)) : end, "");
                break;
            case UiKey.SelectAll:
                _anchor = 0;
                _caret = Text.Length;
                Touch();
                break;
            case UiKey.Copy or UiKey.Cut when start == end:
                break;
            case UiKey.Copy:
                Copy(start, end);
                break;
            case UiKey.Cut:
                Copy(start, end);
                Replace(start, end, "");
                break;
            case UiKey.Paste:
                OnText(Root?.Clipboard?.Text ?? "");
                break;
            case UiKey.Accept:
                Submitted?.Invoke(Text);
                break;
            default:
                handled = false;
                break;
        }
        e.Handled = handled;
    }

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        e.Handled = _selecting = true;
        MoveTo(IndexAt(e.Position), false);
        if (e.Clicks == 2)
        {
            _caret = WordEdge(1);
            _anchor = _caret;
            _caret = WordEdge(-1);
            (_caret, _anchor) = (_anchor, _caret);
        }
        if (e.Clicks >= 3)
        {
            _anchor = 0;
            _caret = Text.Length;
        }
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        if (_selecting)
            MoveTo(IndexAt(e.Position), true);
    }

    protected internal override void OnPointerUp(ref PointerEvent e) => _selecting = false;

    protected internal override void OnPointerCancel() => _selecting = false;

    public bool Tick(float seconds)
    {
        var before = CaretLit;
        _blink += seconds;
        if (before != CaretLit)
            Invalidate();
        return Root?.Focus.Current == this;
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Ink.WithAlpha(120), Corner.Small);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(40), 1, Corner.Small);
        if (_focus.Value > 0)
            painter.Outline(LocalBounds, Palette.Signal.WithAlpha((byte)(255 * _focus.Value)), 2, Corner.Small);

        var shown = Text.Insert(_caret, _composing);
        var shaped = TextShaper.Shape(shown, Style);
        var caretX = shaped.Carets[_caret + (_composing.Length > 0 ? _composingCaret : 0)];
        var room = Bounds.Width - Inset * 2;
        _scroll = Math.Clamp(_scroll, caretX - room, caretX);
        _scroll = Math.Clamp(_scroll, 0, Math.Max(0, shaped.Width - room));

        var canvas = painter.Canvas;
        canvas.Save();
        canvas.ClipRect(new SKRect(Inset - 2, 0, Bounds.Width - Inset + 2, Bounds.Height));
        canvas.Translate(Inset - _scroll, 0);
        var middle = Bounds.Height / 2;
        var (start, end) = Selection;
        if (start != end && _composing.Length == 0)
            painter.Fill(new SKRect(shaped.Carets[start], middle - 12, shaped.Carets[end], middle + 12), Palette.Signal.WithAlpha(80), 2);
        if (shown.Length == 0)
            painter.Text(_placeholder, 0, middle + Style.Size * 0.355f, Palette.Fog);
        painter.Text(shaped, 0, middle + Style.Size * 0.355f, Palette.Paper);
        if (_composing.Length > 0)
            painter.Line(shaped.Carets[_caret], middle + 11, shaped.Carets[_caret + _composing.Length], middle + 11, Palette.Signal, 1.5f);
        if (_focus.Target > 0 && CaretLit)
            painter.Fill(SKRect.Create(caretX - 1, middle - 11, 2, 22), Palette.Signal);
        canvas.Restore();
    }

    private bool CaretLit => _blink % 1.06f < 0.53f;

    private void Copy(int start, int end)
    {
        if (Root?.Clipboard is { } clipboard)
            clipboard.Text = Text[start..end];
    }

    private void Replace(int start, int end, string with)
    {
        _caret = _anchor = start + with.Length;
        var text = string.Concat(Text.AsSpan(0, start), with, Text.AsSpan(end));
        Touch();
        if (text == Text)
            return;
        Text = text;
        Changed?.Invoke(text);
    }

    private void MoveTo(int index, bool keepAnchor)
    {
        index = Math.Clamp(index, 0, Text.Length);
        // Never stop between the two halves of one character.
        if (index > 0 && index < Text.Length && char.IsLowSurrogate(Text[index]))
            index += index > _caret ? 1 : -1;
        _caret = index;
        if (!keepAnchor)
            _anchor = index;
        Touch();
    }

    private int Step(int by)
    {
        var index = _caret + by;
        return index > 0 && index < Text.Length && char.IsLowSurrogate(Text[index]) ? index + by : index;
    }

    private int WordEdge(int direction)
    {
        var index = _caret;
        bool Letter(int at) => at >= 0 && at < Text.Length && char.IsLetterOrDigit(Text[at]);
        var look = direction > 0 ? 0 : -1;
        while (index + look >= 0 && index + look < Text.Length && !Letter(index + look))
            index += direction;
        while (Letter(index + look))
            index += direction;
        return index;
    }

    private int IndexAt(SKPoint position) => TextShaper.Shape(Text, Style).IndexAt(FromLayer(position).X - Inset + _scroll);

    private void Touch()
    {
        _blink = 0;
        Invalidate();
        ReportCaret();
    }

    private void ReportCaret()
    {
        if (Root?.TextInput is not { } host || Root.Focus.Current != this)
            return;
        var area = ToLayer(SKRect.Create(Inset + TextShaper.Shape(Text, Style).Carets[_caret] - _scroll, 0, 2, Bounds.Height));
        var scale = Root.Scale;
        host.Start(new SKRect(area.Left * scale, area.Top * scale, area.Right * scale, area.Bottom * scale));
    }
}
