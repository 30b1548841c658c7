using Movaria.Cars.Body;
using Movaria.Game.Livery.Layers;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Livery.Drawing;

/// <summary>
/// The sheet of a car whose livery is being edited. Only what has changed is drawn anew. While a selected layer moves, all
/// that lies below it and all that lies above come from two pictures, which are painted in the background.
/// </summary>
public sealed class LiveryCanvas : IDisposable
{
    /// <summary>A whole livery is drawn over some frames.</summary>
    private const int MostPixelsAtOnce = 1 << 19;

    private readonly LayerManager _layers;
    private readonly LiveryMap _map;
    private readonly Dispatcher _dispatcher;
    private readonly LiverySheet _sheet;
    private readonly SKBitmap _under,
        _over;

    private Stack _stack = new([], [], []);

    /// <summary>How each layer of the stack was last seen.</summary>
    private List<DecalLayer> _seen = [];

    private SKRectI _stale;

    /// <summary>The one that the two pictures belong to.</summary>
    private Stack? _painted;

    private int _revision = -1;
    private bool _isPainting,
        _isFinished,
        _isClosed;

    public LiveryCanvas(LayerManager layers, LiveryMap map, GpuTexture texture, Dispatcher dispatcher)
    {
        (_layers, _map, Texture, _dispatcher, _sheet) = (layers, map, texture, dispatcher, new LiverySheet(texture.Width));
        (_under, _over) = (LiveryPainter.NewSheet(_sheet.Size), LiveryPainter.NewSheet(_sheet.Size));
        _stale = _sheet.All;
    }

    /// <summary>Belongs to the caller.</summary>
    public GpuTexture Texture { get; }

    internal SKBitmap Picture => _sheet.Picture;

    /// <summary>All that has changed is on the texture.</summary>
    public bool IsUpToDate => _stale.IsEmpty && (_isFinished || _revision == _layers.Revision);

    /// <summary>Call it in each frame, which then shows all selected layers as they are now.</summary>
    public void Refresh()
    {
        if (!_isFinished && _revision != _layers.Revision)
            Take(Stack.Of(_layers));
        else if (Moved() is { IsEmpty: false } area)
            Redraw(area);

        if (!_stale.IsEmpty)
            RedrawStale();
        if (_stack.Live.Count > 0 && _painted != _stack && !_isPainting)
            PaintRest().Forget();
    }

    /// <summary>Draws the livery as it is without a selection. Further refreshing only ends what is left to draw.</summary>
    public void Finish()
    {
        Take(new Stack(_layers.Layers.Select(layer => layer.Clone()).ToList(), [], []));
        _isFinished = true;
    }

    public void Dispose()
    {
        _isClosed = true;
        if (!_isPainting)
            Free();
    }

    private void Take(Stack stack)
    {
        (_stack, _revision) = (stack, _layers.Revision);
        List<DecalLayer> now = [.. _stack.Below, .. _stack.Live.Select(layer => layer.Clone()), .. _stack.Above];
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
                LiveryPainter.Draw(canvas, _sheet.Size, _map, _stack.Live);
                Lay(canvas, _over, SKBlendMode.SrcOver);
            }
            else
            {
                canvas.Clear();
                LiveryPainter.Draw(canvas, _sheet.Size, _map, _seen);
            }
        }

        _sheet.Shrink(area);
        _sheet.Send(Texture, area);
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
        (_isPainting, _painted) = (true, null);
        await _dispatcher.InBackground(() =>
        {
            Fill(_under, stack.Below);
            Fill(_over, stack.Above);
        });
        (_isPainting, _painted) = (false, stack);
        if (_isClosed)
            Free();

        void Fill(SKBitmap picture, List<DecalLayer> layers)
        {
            picture.Erase(SKColor.Empty);
            LiveryPainter.Draw(picture, _map, layers);
        }
    }

    private void Free()
    {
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

    private SKRectI AreaOf(DecalLayer layer) => LiveryPainter.AreaOf(layer, _map, _sheet.Size);

    private static SKRectI Union(SKRectI a, SKRectI b) =>
        a.IsEmpty ? b
        : b.IsEmpty ? a
        : SKRectI.Union(a, b);

    /// <param name="live">The layers themselves; the others are copies, which the background may read.</param>
    private sealed class Stack(List<DecalLayer> below, IReadOnlyList<DecalLayer> live, List<DecalLayer> above)
    {
        public List<DecalLayer> Below => below;

        public IReadOnlyList<DecalLayer> Live => live;

        public List<DecalLayer> Above => above;

        /// <summary>What lies between two selected layers is shown below both while they are selected.</summary>
        public static Stack Of(LayerManager layers)
        {
            var live = layers.LiveLayers;
            int top = live.Count == 0 ? layers.Layers.Count : live[^1].SortOrder;
            return new(
                [.. layers.Layers.Where(layer => layer.SortOrder <= top && !live.Contains(layer)).Select(layer => layer.Clone())],
                live,
                [.. layers.Layers.Where(layer => layer.SortOrder > top).Select(layer => layer.Clone())]
            );
        }
    }
}
