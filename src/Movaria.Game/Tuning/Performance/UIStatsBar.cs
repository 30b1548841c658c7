using SkiaSharp;

namespace Movaria.Game.Tuning.Performance;

/// <summary>A figure as a bar, with what a purchase would change on it: green for better, red for worse.</summary>
internal sealed class UIStatsBar : Element
{
    private const float LeastChange = 0.01f;

    private float _currentValue,
        _nextValue,
        _maxValue = 1;

    private bool _invertColor;

    public UIStatsBar() => Height = 10;

    /// <summary>Where the bar ends, and where the change begins and ends, from 0 to 1.</summary>
    public (float Bar, float From, float To) Segments
    {
        get
        {
            float current = Math.Clamp(_currentValue / _maxValue, 0, 1),
                next = Math.Clamp(_nextValue / _maxValue, 0, 1);
            return (MathF.Min(current, next), MathF.Min(current, next), MathF.Max(current, next));
        }
    }

    public bool ShowsChange => MathF.Abs(_currentValue - _nextValue) >= LeastChange;

    public SKColor ChangeColor => _nextValue < _currentValue != _invertColor ? Palette.Brake : Palette.Go;

    /// <param name="invertColor">For a figure that is better when it falls.</param>
    public void Init(float currentValue, float nextValue, float maxValue, bool invertColor)
    {
        (_maxValue, _invertColor) = (MathF.Max(maxValue, 0.001f), invertColor);
        Refresh(currentValue, nextValue);
    }

    public void Refresh(float currentValue, float nextValue)
    {
        (_currentValue, _nextValue) = (currentValue, nextValue);
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        var (bar, from, to) = Segments;
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha(34), 1, Corner.Lean);
        painter.Fill(SKRect.Create(0, 0, bar * Bounds.Width, Bounds.Height), Palette.Paper, 1, Corner.Lean);
        if (ShowsChange)
            painter.Fill(SKRect.Create(from * Bounds.Width, 0, MathF.Max(3, (to - from) * Bounds.Width), Bounds.Height), ChangeColor, 1, Corner.Lean);
    }
}
