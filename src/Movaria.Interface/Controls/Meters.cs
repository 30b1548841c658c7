using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>A plain progress bar whose filling glides to its value.</summary>
public sealed class ProgressBar : Element
{
    private readonly AnimatedValue _shown;

    public ProgressBar(float value = 0, SKColor? color = null)
    {
        Color = color ?? Palette.Signal;
        _shown = new AnimatedValue(this, value);
        Height = 8;
    }

    public SKColor Color { get; set; }

    public void Set(float value, bool animated = true)
    {
        if (animated)
            _shown.To(value, Tempo.Slow);
        else
            _shown.Jump(value);
    }

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Palette.Paper.WithAlpha(30), 2, Corner.Lean);
        if (_shown.Value > 0)
            painter.Fill(SKRect.Create(0, 0, Bounds.Width * Math.Clamp(_shown.Value, 0, 1), Bounds.Height), Color, 2, Corner.Lean);
    }
}

/// <summary>
/// A car figure as lane dashes: full ones for the value, a coloured stretch for what a tuning part
/// would add or take away.
/// </summary>
public sealed class DashMeter : Element
{
    private const int Dashes = 20;
    private const float Gap = 3;
    private readonly AnimatedValue _shown;
    private readonly float _compareTo;

    public DashMeter(float value, float compareTo = float.NaN)
    {
        _compareTo = compareTo;
        Value = value;
        _shown = new AnimatedValue(this, 0);
        Height = 10;
        WhenAttached(_ => _shown.To(Value, Tempo.Slow));
    }

    public float Value { get; private set; }

    public void Set(float value)
    {
        Value = value;
        _shown.To(value, Tempo.Slow);
    }

    protected override void Paint(Painter painter)
    {
        var width = (Bounds.Width - Gap * (Dashes - 1)) / Dashes;
        for (var i = 0; i < Dashes; i++)
        {
            var level = (i + 0.5f) / Dashes;
            var color =
                level < _shown.Value
                    ? !float.IsNaN(_compareTo) && level > _compareTo
                        ? Palette.Go
                        : Palette.Paper
                    : !float.IsNaN(_compareTo) && level < _compareTo
                        ? Palette.Brake
                        : Palette.Paper.WithAlpha(34);
            painter.Fill(SKRect.Create(i * (width + Gap), 0, width, Bounds.Height), color, 1, Corner.Lean * 1.5f);
        }
    }
}

/// <summary>Stars earned out of three; they pop in one after another.</summary>
public sealed class Stars : Element
{
    private const float FirstAfter = 0.9f,
        SecondsEach = 0.35f;

    private readonly int _earned,
        _total;
    private readonly AnimatedValue _shown;
    private readonly float _size;

    public Stars(int earned, float size = 18, bool animated = false, int total = 3)
    {
        (_earned, _size, _total) = (earned, size, total);
        Width = total * size * 1.12f;
        Height = size;
        _shown = new AnimatedValue(this, animated ? 0 : earned);
        if (animated)
            WhenAttached(_ => _shown.To(earned, new Motion(SecondsEach * earned, Ease.Linear), FirstAfter));
        for (int i = 0; animated && i < earned; i++)
        {
            var cue = UiCue.FirstStar + i;
            this.After(FirstAfter + SecondsEach * i, _ => Root?.Play(cue));
        }
    }

    protected override float Overhang => _size * 0.4f;

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < _total; i++)
        {
            var amount = Math.Clamp(_shown.Value - i, 0, 1);
            var slot = SKRect.Create(i * _size * 1.12f, 0, _size, _size);
            painter.Icon(Symbol.Star, slot, Palette.Paper.WithAlpha(40));
            if (amount <= 0)
                continue;
            var pop = _size * (0.35f * MathF.Sin(amount * MathF.PI) + amount - 1) / 2;
            slot.Inflate(pop, pop);
            painter.Icon(Symbol.Star, slot, Palette.Amber);
        }
    }
}
