using SkiaSharp;

namespace Movaria.Interface.Controls;

/// <summary>Stars earned out of three; they pop in one after another.</summary>
public sealed class Stars : Element
{
    private const float FirstAfter = 0.9f,
        SecondsEach = 0.35f,
        Pitch = 1.12f;
    private const int Total = 3;

    private readonly AnimatedValue _shown;
    private readonly float _size;

    public Stars(int earned, float size = 18, bool animated = false)
    {
        _size = size;
        Width = Total * size * Pitch;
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
        for (var i = 0; i < Total; i++)
        {
            var amount = Math.Clamp(_shown.Value - i, 0, 1);
            var slot = SKRect.Create(i * _size * Pitch, 0, _size, _size);
            painter.Icon(Symbol.Star, slot, Palette.Paper.WithAlpha(40));
            if (amount <= 0)
                continue;
            var pop = _size * (0.35f * MathF.Sin(amount * MathF.PI) + amount - 1) / 2;
            slot.Inflate(pop, pop);
            painter.Icon(Symbol.Star, slot, Palette.Amber);
        }
    }
}
