using SkiaSharp;

namespace Movaria.Game.Hud.Services;

/// <summary>Water and foam that run down the picture during a wash.</summary>
internal sealed class WashSpray : Element
{
    private const int Drops = 260;

    private float _seconds,
        _strength;

    /// <param name="strength">0 to 1.</param>
    public void Show(float seconds, float strength)
    {
        (_seconds, _strength) = (seconds, strength);
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        for (int drop = 0; drop < Drops * _strength; drop++)
        {
            // Multiples of irrational numbers scatter evenly, and the same way in every frame.
            float across = drop * 0.618034f % 1,
                size = drop * 0.414214f % 1;
            bool isFoam = drop % 4 == 0;
            float down = (drop * 0.732051f + _seconds * (isFoam ? 0.1f + 0.15f * size : 1.2f + size)) % 1;
            var (x, y) = (across * Bounds.Width, down * Bounds.Height);
            if (isFoam)
            {
                painter.Circle(new SKPoint(x, y), 8 + 26 * size, Palette.Paper.WithAlpha(46));
                painter.Ring(new SKPoint(x, y), 8 + 26 * size, Palette.Paper.WithAlpha(90), 1.5f);
            }
            else
                painter.Line(x, y, x, y + 20 + 50 * size, Palette.Paper.WithAlpha(80), 1 + 1.5f * size, round: true);
        }
    }

    protected override float Overhang => 72;
}
