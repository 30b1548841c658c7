using SkiaSharp;

namespace Movaria.Interface.Controls;

public enum ChoiceLook
{
    Segments,
    Tabs,
}

/// <summary>One of several options in a row, as segments or as page tabs; the mark slides to the chosen one.</summary>
public sealed class Choice : Element
{
    private readonly ChoiceLook _look;
    private readonly AnimatedValue _markLeft,
        _markWidth;
    private readonly Row _row;

    public Choice(ChoiceLook look, params string[] options)
    {
        _look = look;
        _markLeft = new AnimatedValue(this, 0);
        _markWidth = new AnimatedValue(this, 0);
        Height = look == ChoiceLook.Tabs ? 44 : 40;
        _row = new Row(look == ChoiceLook.Tabs ? 28 : 0) { Align = Align.Stretch };
        for (var i = 0; i < options.Length; i++)
        {
            var index = i;
            _row.Add(new Option(this, options[i], index).OnClick(() => Select(index)).With(o => o.Grow = look == ChoiceLook.Segments ? 1 : 0));
        }
        Add(_row);
    }

    public int Selected { get; private set; }
    public event Action<int>? Changed;
    protected override float Overhang => 10;

    public void Select(int index, bool notify = true)
    {
        if (index == Selected || index < 0 || index >= _row.Children.Count)
            return;
        Selected = index;
        MoveMark(Tempo.Panel);
        foreach (var option in _row.Children)
            option.Invalidate();
        if (notify)
            Changed?.Invoke(index);
    }

    public Choice Starting(int index)
    {
        Selected = index;
        return this;
    }

    protected override void ArrangeContent(SKRect inner)
    {
        base.ArrangeContent(inner);
        var chosen = _row.Children[Selected].Bounds;
        _markLeft.Jump(chosen.Left);
        _markWidth.Jump(chosen.Width);
    }

    protected internal override void OnKey(ref KeyEvent e)
    {
        // Shoulder buttons turn pages from anywhere inside, as console players expect.
        if (e.Key is not (UiKey.PageLeft or UiKey.PageRight))
            return;
        e.Handled = true;
        Select(Selected + (e.Key == UiKey.PageRight ? 1 : -1));
    }

    protected override void Paint(Painter painter)
    {
        if (_look == ChoiceLook.Tabs)
        {
            painter.Fill(SKRect.Create(_markLeft.Value, Bounds.Height - 4, _markWidth.Value, 4), Palette.Signal, 1, Corner.Lean);
            return;
        }
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha(18), Corner.Small, Corner.Lean);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(34), 1, Corner.Small, Corner.Lean);
        painter.Fill(SKRect.Create(_markLeft.Value + 3, 3, _markWidth.Value - 6, Bounds.Height - 6), Palette.Signal, 2, Corner.Lean);
    }

    private void MoveMark(Motion how)
    {
        var chosen = _row.Children[Selected].Bounds;
        _markLeft.To(chosen.Left, how);
        _markWidth.To(chosen.Width, how);
    }

    private sealed class Option : ClickControl
    {
        private readonly Choice _owner;
        private readonly int _index;
        private readonly ShapedText _text;

        public Option(Choice owner, string text, int index)
        {
            _owner = owner;
            _index = index;
            _text = TextShaper.Shape(text, owner._look == ChoiceLook.Tabs ? TypeScale.Heading : TypeScale.Label);
        }

        protected override SKSize MeasureContent(SKSize available) => new(_text.Width + (_owner._look == ChoiceLook.Tabs ? 4 : 28), available.Height);

        protected override void Paint(Painter painter)
        {
            var chosen = _owner.Selected == _index;
            var tabs = _owner._look == ChoiceLook.Tabs;
            var color = chosen
                ? tabs
                    ? Palette.Paper
                    : Palette.Ink
                : Palette.Mist.WithAlpha((byte)(190 + 65 * Hover.Value));
            var baseline = tabs ? Bounds.Height / 2 + 5 : Bounds.Height / 2 + 4.5f;
            painter.Text(_text, (Bounds.Width - _text.Width) / 2, baseline, color);
            PaintRing(painter, Corner.Small, Corner.Lean);
        }
    }
}
