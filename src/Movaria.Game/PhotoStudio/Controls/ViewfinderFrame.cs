/*
 * Marks the largest 16:9 area that fits in the element and tells the viewfinder where it lies in
 * the window. ArrangeContent hands it over as shares of the window, and Paint draws from the same
 * Frame, so the marks and the photograph agree. Flash lays a fading white over that area.
 */
using Movaria.Game.PhotoStudio.Photography;
using SkiaSharp;

namespace Movaria.Game.PhotoStudio.Controls;

/// <summary>Marks the corners of the photograph to come, and flashes when it is taken.</summary>
internal sealed class ViewfinderFrame : Element
{
    private const float Corner = 26;
    private static readonly SKSize Format = new(16, 9);

    private readonly AnimatedValue _flash;
    private readonly Viewfinder _viewfinder;

    public ViewfinderFrame(Viewfinder viewfinder)
    {
        _viewfinder = viewfinder;
        _flash = new AnimatedValue(this, 0);
    }

    private SKRect Frame => LocalBounds.AspectFit(Format);

    public void Flash()
    {
        _flash.Jump(0.9f);
        _flash.To(0, Tempo.Panel);
    }

    protected override void ArrangeContent(SKRect inner)
    {
        base.ArrangeContent(inner);
        if (Root is not { Size: { Width: > 0, Height: > 0 } window })
            return;
        // Frame is local, so the element's position is added before dividing by the window. In a
        // 1280 by 800 window that the element fills, the frame runs from 40 to 760 in height:
        // shares 0.05 to 0.95.
        var frame = Frame;
        frame.Offset(Bounds.Left, Bounds.Top);
        _viewfinder.Frame = new SKRect(
            frame.Left / window.Width,
            frame.Top / window.Height,
            frame.Right / window.Width,
            frame.Bottom / window.Height
        );
    }

    /// <summary>
    /// With the whole window as its frame, the viewfinder neither widens nor turns the view.
    /// </summary>
    protected override void OnDetached() => _viewfinder.Frame = new SKRect(0, 0, 1, 1);

    protected override void Paint(Painter painter)
    {
        var frame = Frame;
        foreach (float x in (ReadOnlySpan<float>)[frame.Left, frame.Right])
        foreach (float y in (ReadOnlySpan<float>)[frame.Top, frame.Bottom])
        {
            // Marks grow inwards, so at the right and bottom edges they start a Corner's length
            // before the edge.
            float left = x == frame.Left ? x : x - Corner,
                top = y == frame.Top ? y : y - Corner;
            painter.Fill(SKRect.Create(left, y == frame.Top ? y : y - 2, Corner, 2), Palette.Paper.WithAlpha(210));
            painter.Fill(SKRect.Create(x == frame.Left ? x : x - 2, top, 2, Corner), Palette.Paper.WithAlpha(210));
        }

        if (_flash.Value > 0.01f)
            painter.Fill(frame, SKColors.White.WithAlpha((byte)(255 * _flash.Value)));
    }
}
