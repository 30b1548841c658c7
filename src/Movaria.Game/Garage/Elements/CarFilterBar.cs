using Movaria.Game.Cars.Ownership;
using SkiaSharp;

namespace Movaria.Game.Garage.Elements;

/// <summary>The tabs over the carousel; a mark glides to the active one. The page keys turn them, so they take no focus.</summary>
internal sealed class CarFilterBar : Element
{
    private readonly UICarFilter[] _tabs;
    private readonly Action<CarFilterType> _onFilterChanged;
    private readonly AnimatedValue _glow;

    public CarFilterBar(Strings strings, CarFilterType[] filters, Action<CarFilterType> onFilterChanged)
    {
        (_onFilterChanged, _glow, Height, Visible) = (onFilterChanged, new AnimatedValue(this, -1), 32, filters.Length > 0);
        _tabs = [.. filters.Select(filter => new UICarFilter(strings, filter).OnClick(() => onFilterChanged(filter)))];
        Add(new Row().Packs(Align.Stretch, Justify.Between).Holding(_tabs));
    }

    public void Step(int by) => _onFilterChanged(_tabs[((int)_glow.Target + by + _tabs.Length) % _tabs.Length].FilterType);

    public void Show(CarFilterType active)
    {
        int index = Math.Max(0, Array.FindIndex(_tabs, tab => tab.FilterType == active));
        if (_glow.Value < 0)
            _glow.Jump(index);
        else
            _glow.To(index, Tempo.Panel);
        foreach (var tab in _tabs)
            tab.Words.Color = tab.FilterType == active ? Palette.Signal : Palette.Mist;
    }

    protected override void Paint(Painter painter)
    {
        float at = Math.Clamp(_glow.Value, 0, _tabs.Length - 1);
        SKRect from = _tabs[(int)at].Bounds,
            to = _tabs[(int)MathF.Ceiling(at)].Bounds;
        var mark = new SKRect(float.Lerp(from.Left, to.Left, at % 1), Bounds.Height - 3, float.Lerp(from.Right, to.Right, at % 1), Bounds.Height);
        painter.Fill(mark, Palette.Signal, 1, Corner.Lean);
    }

    private sealed class UICarFilter : ClickControl
    {
        public UICarFilter(Strings strings, CarFilterType filterType)
        {
            (FilterType, Name, Padding) = (filterType, $"Filter{filterType}", new Edges(5, 0));
            Add(Words = new Label(strings.Get($"CATEGORY_{filterType.ToString().ToUpperInvariant()}"), TypeScale.Label).Centered());
        }

        public CarFilterType FilterType { get; }

        public Label Words { get; }

        public override bool Focusable => false;

        protected override void Paint(Painter painter) =>
            painter.Fill(LocalBounds, Palette.Paper.WithAlpha((byte)(24 * Hover.Value)), Corner.Small, Corner.Lean);
    }
}
