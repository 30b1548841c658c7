using Movaria.Cars.Body;
using Movaria.Game.Livery.Layers;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Livery.Drawing;

/// <summary>
/// The sheet of a car whose livery is being edited. Only what has changed is drawn anew. While a selected layer moves, all
/// that lies below it and all that lies above come from two pictures, which are painted in the background.
/// </summary>
public sealed class LiveryCanvas(LayerManager layers, LiveryMap map, GpuTexture texture, Dispatcher dispatcher) : IDisposable
{
    /// <summary>A whole livery is drawn over some frames.</summary>
    private const int MostPixelsAtOnce = 1 << 19;

    private readonly LiverySheet _sheet = new(texture.Width);
    private readonly SKBitmap _under = LiveryPainter.NewSheet(texture.Width),
        _over = LiveryPainter.NewSheet(texture.Width);

    /// <summary>What is drawn now.</summary>
    private LayerStack _stack = new([], []);

    /// <summary>How each layer of the stack was last seen.</summary>
    private List<DecalLayer> _seen = [];

    private SKRectI _stale = new(0, 0, texture.Width, texture.Width);

    /// <summary>The one that the two pictures belong to.</summary>
    private LayerStack? _painted;

    private Task _painting = Task.CompletedTask;

    /// <summary>Belongs to the caller.</summary>
    public GpuTexture Texture => texture;

    internal SKBitmap Picture => _sheet.Picture;

    /// <summary>All that has changed is on the texture.</summary>
    public bool IsUpToDate => _stale.IsEmpty && _stack == layers.Stack;

    /// <summary>Call it in each frame, which then shows all selected layers as they are now.</summary>
    public void Refresh()
    {
        if (_stack != layers.Stack)
            Take(layers.Stack);
        else if (Moved() is { IsEmpty: false } area)
            Redraw(area);

        if (!_stale.IsEmpty)
            RedrawStale();
        if (_stack.Live.Count > 0 && _painted != _stack && _painting.IsCompletedSuccessfully)
            (_painting = PaintRest()).Forget();
    }

    public void Dispose() => Free().Forget();

    private void Take(LayerStack stack)
    {
        _stack = stack;
        List<DecalLayer> now = [.. stack.Below, .. stack.Live.Select(layer => layer.Clone()), .. stack.Above];
        _stale = Union(_stale, Difference(_seen, now));
        _seen = now;
    }

    /// <summary>The pixels that selected layers have left or reached.</summary>
    private SKRectI Moved()
    {
        var area = SKRectI.Empty;
        for (int i = 0; i < _stack.Live.Count; i++)
        {
            var (layer, seen) = (_stack.Live[i], _seen[_stack.Below.Count + i]);
            if (layer.LooksLike(seen))
                continue;
            area = Union(area, Union(AreaOf(seen), AreaOf(layer)));
            _seen[_stack.Below.Count + i] = layer.Clone();
        }

        return area;
    }

    private void RedrawStale()
    {
        var part = _stale;
        part.Bottom = Math.Min(part.Top + Math.Max(MostPixelsAtOnce / part.Width, 1), part.Bottom);
        _stale = part.Bottom == _stale.Bottom ? SKRectI.Empty : _stale with { Top = part.Bottom };
        Redraw(part);
    }

    private void Redraw(SKRectI area)
    {
        using (var canvas = new SKCanvas(_sheet.Picture))
        {
            canvas.ClipRect(area);
            if (_painted == _stack)
            {
                Lay(canvas, _under, SKBlendMode.Src);
                LiveryPainter.Draw(canvas, _sheet.Size, map, _stack.Live);
                Lay(canvas, _over, SKBlendMode.SrcOver);
            }
            else
            {
                canvas.Clear();
                LiveryPainter.Draw(canvas, _sheet.Size, map, _seen);
            }
        }

        _sheet.Shrink(area);
        _sheet.Send(texture, area);
    }

    private static void Lay(SKCanvas canvas, SKBitmap picture, SKBlendMode mode)
    {
        using var image = SKImage.FromPixels(picture.PeekPixels()); // shares them
        using var paint = new SKPaint { BlendMode = mode };
        canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default, paint);
    }

    private async Task PaintRest()
    {
        var stack = _stack;
        _painted = null;
        await dispatcher.InBackground(() =>
        {
            Fill(_under, stack.Below);
            Fill(_over, stack.Above);
        });
        _painted = stack;

        void Fill(SKBitmap picture, List<DecalLayer> layers)
        {
            picture.Erase(SKColor.Empty);
            LiveryPainter.Draw(picture, map, layers);
        }
    }

    private async Task Free()
    {
        await _painting;
        _sheet.Dispose();
        _under.Dispose();
        _over.Dispose();
    }

    /// <summary>The pixels of all layers that differ, or lie in another order.</summary>
    private SKRectI Difference(List<DecalLayer> before, List<DecalLayer> after)
    {
        int first = 0,
            last = 0,
            common = Math.Min(before.Count, after.Count);
        while (first < common && before[first].LooksLike(after[first]))
            first++;
        while (last < common - first && before[^(last + 1)].LooksLike(after[^(last + 1)]))
            last++;
        return before.Take(first..^last).Concat(after.Take(first..^last)).Aggregate(SKRectI.Empty, (area, layer) => Union(area, AreaOf(layer)));
    }

    private SKRectI AreaOf(DecalLayer layer) => LiveryPainter.AreaOf(layer, map, _sheet.Size);

    private static SKRectI Union(SKRectI a, SKRectI b) =>
        a.IsEmpty ? b
        : b.IsEmpty ? a
        : SKRectI.Union(a, b);
}
