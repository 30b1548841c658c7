/*
 * Lays clickable options in a row and draws a mark behind or below the chosen one. A click leads
 * to Select, which updates the index, moves focus if needed, sends the mark gliding, recolours the
 * labels and then raises Changed. Layout puts the mark in place without a glide, because the
 * bounds of the options are known only then.
 */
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
    /// <summary>More tabs are written smaller, so that all fit beside a heading.</summary>
    private const int LargeTabs = 4;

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
        // Segments use the label style whatever their number; tabs drop from heading to button
        // letters from the fifth option on.
        var letters =
            look == ChoiceLook.Segments ? TypeScale.Label
            : options.Length > LargeTabs ? TypeScale.Button
            : TypeScale.Heading;
        _row = new Row(look == ChoiceLook.Tabs ? 28 : 0) { Align = Align.Stretch };
        for (var i = 0; i < options.Length; i++)
        {
            // A for loop shares one variable among its lambdas; without this copy, each click
            // would select options.Length, which Select ignores.
            var index = i;
            _row.Add(new Option(options[i], look, letters).OnClick(() => Select(index)));
        }
        Add(_row);
        ShowChosen();
    }

    public int Selected { get; private set; }
    public event Action<int>? Changed;
    protected override float Overhang => 10;

    internal Element Chosen => _row.Children[Selected];

    public void Select(int index, bool notify = true)
    {
        // An index outside the row is ignored rather than clamped, so stepping past either end
        // leaves the choice as it is.
        if (index == Selected || index < 0 || index >= _row.Children.Count)
            return;
        // Page keys change the option, too, and may find the focus on the old one.
        bool hasFocus = Root?.Focus.Current?.Parent == _row;
        Selected = index;
        // Chosen reads Selected, so the index has to be set first. Root is not null here, as
        // hasFocus can be true only with a root.
        if (hasFocus)
            Root!.Focus.Give(Chosen);
        MoveMark();
        ShowChosen();
        if (notify)
            Changed?.Invoke(index);
    }

    /// <summary>
    /// Sets the first choice without an event or a glide; the mark follows at the next layout. Here
    /// the index is clamped, so at least one option is needed.
    /// </summary>
    public Choice Starting(int index)
    {
        Selected = Math.Clamp(index, 0, _row.Children.Count - 1);
        ShowChosen();
        return this;
    }

    /// <summary>Gives the options their names, in order.</summary>
    public Choice Naming(params string[] names)
    {
        // Zip stops at the shorter list: surplus names are dropped and options without one keep
        // theirs.
        foreach (var (option, name) in _row.Children.Zip(names))
            option.Name = name;
        return this;
    }

    protected override void ArrangeContent(SKRect inner)
    {
        base.ArrangeContent(inner);
        var chosen = _row.Children[Selected].Bounds;
        // Jumps, so that a resize does not send the mark sliding across the row.
        _markLeft.Jump(chosen.Left);
        _markWidth.Jump(chosen.Width);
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
        // Inset by 3 on all sides: an option at 80 with width 80 gets a mark from 83 to 157.
        painter.Fill(SKRect.Create(_markLeft.Value + 3, 3, _markWidth.Value - 6, Bounds.Height - 6), Palette.Signal, 2, Corner.Lean);
    }

    private void MoveMark()
    {
        var chosen = _row.Children[Selected].Bounds;
        _markLeft.To(chosen.Left, Tempo.Panel);
        _markWidth.To(chosen.Width, Tempo.Panel);
    }

    private void ShowChosen()
    {
        // The cast holds because only the constructor fills the row. A chosen segment lies on the
        // signal colour and takes dark ink, while a chosen tab has its mark below and stays light.
        for (var i = 0; i < _row.Children.Count; i++)
            ((Option)_row.Children[i]).Words.Color =
                i != Selected ? Palette.Mist
                : _look == ChoiceLook.Tabs ? Palette.Paper
                : Palette.Ink;
    }

    private sealed class Option : ClickControl
    {
        public Option(string text, ChoiceLook look, TextStyle letters)
        {
            Padding = new Edges(look == ChoiceLook.Tabs ? 2 : 6, 0, look == ChoiceLook.Tabs ? 2 : 6, look == ChoiceLook.Tabs ? 4 : 0);
            Grow = look == ChoiceLook.Segments ? 1 : 0;
            Add(Words = new Label(text, letters).Centered().Shrinking());
        }

        public Label Words { get; }

        /// <summary>
        /// Relies on the nesting option, row, choice; another element in between would break the
        /// cast.
        /// </summary>
        protected override bool LeavesConfirmKey => ((Choice)Parent!.Parent!).Chosen == this;

        protected override void Paint(Painter painter)
        {
            if (Hover.Value > 0)
                painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(16 * Hover.Value)), Corner.Small, Corner.Lean);
            PaintRing(painter, Corner.Small, Corner.Lean);
        }
    }
}
