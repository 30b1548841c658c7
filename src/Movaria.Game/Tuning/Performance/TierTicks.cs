using Movaria.Game.Cars.Performance;
using SkiaSharp;

namespace Movaria.Game.Tuning.Performance;

/// <summary>One dash for each tier of a part, lit for those that have been bought.</summary>
internal sealed class TierTicks : Element
{
    private const float Gap = 4;

    private int _bought,
        _tiers;

    public TierTicks() => Height = 6;

    public void Show(CarPart part)
    {
        (_bought, _tiers) = (part.CurrentTierIndex, part.MaxTier);
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        float width = (Bounds.Width + Gap) / Math.Max(1, _tiers) - Gap;
        for (int tier = 0; tier < _tiers; tier++)
            painter.Fill(
                SKRect.Create(tier * (width + Gap), 0, width, Bounds.Height),
                tier < _bought ? Palette.Signal : Palette.Paper.WithAlpha(40),
                1,
                Corner.Lean
            );
    }
}
