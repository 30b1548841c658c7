using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>Shows the chosen option; a press opens the list above everything else.</summary>
public sealed class DropDown : ClickControl
{
    private const float RowHeight = 40,
        MaxListHeight = 320;
    private readonly string[] _options;
    private readonly Label _label;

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

    public int Selected { get; private set; }
    public event Action<int>? Changed;

    public void Select(int index, bool notify = true)
    {
        if (index == Selected)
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
        var below = ToLayer(LocalBounds);
        var height = Math.Min(MaxListHeight, _options.Length * RowHeight + 8);
        // Opens upwards near the lower edge of the window.
        var top = below.Bottom + 6 + height > root.Size.Height ? below.Top - 6 - height : below.Bottom + 6;
        var rows = new Column();
        var list = new Panel(PanelLook.Solid)
        {
            Shadow = true,
            Solid = true,
            Tint = Palette.Slate,
        };
        var menu = new FloatingMenu(list);
        for (var i = 0; i < _options.Length; i++)
        {
            var index = i;
            rows.Add(
                new ListOption(_options[i], i == Selected) { Height = RowHeight }.OnClick(() =>
                {
                    menu.Close();
                    Select(index);
                })
            );
        }
        list.Add(new ScrollView { rows });
        list.Pad(4).Size(below.Width, height).Pin(Anchor.TopLeft, below.Left, top);
        menu.Open(root, rows.Children[Selected], this);
        list.EnterFrom(0, -8);
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(20 + 24 * Hover.Value)), Corner.Small, Corner.Lean);
        painter.Outline(LocalBounds, Palette.Paper.WithAlpha(36), 1, Corner.Small, Corner.Lean);
        PaintRing(painter, Corner.Small, Corner.Lean);
    }

    private sealed class ListOption : ClickControl
    {
        private readonly bool _chosen;

        public ListOption(string text, bool chosen)
        {
            _chosen = chosen;
            Padding = new Edges(12, 0);
            Add(new Label(text, TypeScale.BodyStrong, chosen ? Palette.Signal : Palette.Paper));
        }

        protected override void Paint(Painter painter)
        {
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(26 * Math.Max(Hover.Value, Ring.Value))), Corner.Small);
            if (_chosen)
                painter.Fill(SKRect.Create(2, Bounds.Height / 2 - 8, 3, 16), Palette.Signal, 1);
        }
    }
}
