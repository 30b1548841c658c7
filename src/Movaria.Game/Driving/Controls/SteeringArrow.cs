using SkiaSharp;

namespace Movaria.Game.Driving.Controls;

/// <summary>Steers for as long as it is held.</summary>
public sealed class SteeringArrow : HeldControl
{
    private readonly Symbol _symbol;
    private bool _isLit;

    public SteeringArrow(Symbol symbol) => (_symbol, Width, Height) = (symbol, 100, 112);

    protected override float Overhang => 6;

    public void Show(bool isSteering)
    {
        if (_isLit == isSteering)
            return;
        _isLit = isSteering;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        bool isLit = _isLit || IsHeld;
        painter.Fill(LocalBounds, Rubber, Corner.Large, 0.06f);
        painter.Outline(LocalBounds, isLit ? Palette.Signal : Palette.Paper.WithAlpha(60), 1.5f, Corner.Large, 0.06f);
        painter.Icon(_symbol, SKRect.Inflate(LocalBounds, -14, -14), isLit ? Palette.Signal : Palette.Paper);
    }
}
