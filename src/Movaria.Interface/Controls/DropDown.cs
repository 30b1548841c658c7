using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>Shows the chosen option; a press opens the list above everything else.</summary>
public sealed class DropDown : ClickControl
{
    private const float RowHeight = 40,
        MaxListHeight = 320,
        Distance = 6;
    private readonly string[] _options;
    private readonly Label _label;
    private FloatingMenu? _menu;

    public DropDown(int selected, params string[] options)
    {
        _options = options;
        Selected = selected;
        Height = 40;
        MinWidth = 160;
        Padding = new Edges(16, 0, 12, 0);
        Add(_label = new Label(options[selected], TypeScale.BodyStrong).Pin(Anchor.Fill, right: 28));
        Add(Symbol.ChevronDown.Icon(20, Palette.Mist).Pin(Anchor.Right));
    }

    /// <summary>A picture for each option, in their order.</summary>
    public IReadOnlyList<Symbol> Signs { get; init; } = [];
    public int Selected { get; private set; }
    public event Action<int>? Changed;

    public void Select(int index, bool notify = true)
    {
        if (index == Selected || (uint)index >= _options.Length)
            return;
        Selected = index;
        _label.Text = _options[index];
        if (notify)
            Changed?.Invoke(index);
    }

    protected override void OnClick()
    {
        base.OnClick();
        if (Root is not { } root)
            return;
        var here = ToLayer(LocalBounds);
        var height = Math.Min(MaxListHeight, _options.Length * RowHeight + 8);
        var top = here.Bottom + Distance + height > root.Size.Height ? here.Top - Distance - height : here.Bottom + Distance;
        var menu = _menu = new FloatingMenu(this);
        var rows = new Column();
        for (var i = 0; i < _options.Length; i++)
        {
            var index = i;
            rows.Add(
                new Option(_options[i], i < Signs.Count ? Signs[i] : null, i == Selected).OnClick(() =>
                {
                    menu.Close();
                    Select(index);
                })
            );
        }
        var list = new Panel(PanelLook.Solid)
        {
            Shadow = true,
            Solid = true,
            Tint = Palette.Slate,
        };
        menu.Add(list.Holding(new ScrollView { rows }).Pad(4).Size(here.Width, height).Pin(Anchor.TopLeft, here.Left, top));
        menu.Open(rows.Children[Selected]);
        list.EnterFrom(0, -8);
    }

    protected override void OnDetached() => _menu?.Close();

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(20 + 24 * Hover.Value)), Corner.Small, Corner.Lean);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(36), 1, Corner.Small, Corner.Lean);
        PaintRing(painter, Corner.Small, Corner.Lean);
    }

    private sealed class Option : ClickControl
    {
        private readonly bool _isChosen;

        public Option(string text, Symbol? sign, bool isChosen)
        {
            _isChosen = isChosen;
            Name = text;
            Height = RowHeight;
            Padding = new Edges(12, 0);
            var label = new Label(text, TypeScale.BodyStrong, isChosen ? Palette.Signal : Palette.Paper);
            Add(new Row(Space.S) { sign?.Icon(22), label.Grows() }.Packs(Align.Center));
        }

        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(26 * Math.Clamp(Math.Max(Hover.Value, Ring.Value), 0, 1))), Corner.Small);
            if (_isChosen)
                painter.Fill(SKRect.Create(2, Bounds.Height / 2 - 8, 3, 16), Palette.Signal, 1);
        }
    }
}
