using Movaria.Cars.Body;
using Movaria.Game.Livery.Layers;
using Movaria.Rendering;
using Movaria.Rendering.Gl;
using SkiaSharp;

namespace Movaria.Game.Livery.Drawing;

/// <summary>
/// The sheet of a car whose livery is being edited. All that lies below the selected layers and all that lies above them
/// are kept as two pictures, so that only those layers are drawn while they move.
/// </summary>
public sealed class LiveryCanvas : IDisposable
{
    private readonly LayerManager _layers;
    private readonly LiveryMap _map;
    private readonly Dispatcher _dispatcher;
    private readonly int _size;
    private readonly SKBitmap _sheet,
        _under,
        _over;

    /// <summary>How each layer looks on the sheet now.</summary>
    private List<DecalLayer> _shown = [];

    /// <summary>What the two pictures hold, and what moves between them.</summary>
    private Stack _stack = new([], [], []);

    private bool _isPainting,
        _isClosed;

    public LiveryCanvas(LayerManager layers, LiveryMap map, int size, Renderer renderer, Dispatcher dispatcher)
    {
        (_layers, _map, _size, _dispatcher) = (layers, map, size, dispatcher);
        (_sheet, _under, _over) = (LiveryPainter.NewSheet(size), LiveryPainter.NewSheet(size), LiveryPainter.NewSheet(size));
        Texture = renderer.CreateTexture(size, size, _sheet.GetPixelSpan());
    }

    public GpuTexture Texture { get; }

    /// <summary>Call it in each frame. A selected layer is shown as it is now; other changes follow after a few frames.</summary>
    public void Refresh()
    {
        if (_isPainting)
            return;

        Redraw();
        var wanted = Stack.Of(_layers);
        if (!wanted.LooksLike(_stack))
            Paint(wanted).Forget();
    }

    public void Dispose()
    {
        _isClosed = true;
        Texture.Dispose();
        if (!_isPainting)
            Free();
    }

    private async Task Paint(Stack stack)
    {
        _isPainting = true;
        await _dispatcher.InBackground(() =>
        {
            Fill(_under, stack.Below);
            Fill(_over, stack.Above);
        });
        (_stack, _isPainting) = (stack, false);
        if (_isClosed)
            Free();

        void Fill(SKBitmap picture, List<DecalLayer> layers)
        {
            using var canvas = new SKCanvas(picture);
            canvas.Clear();
            LiveryPainter.Draw(canvas, _size, _map, layers);
        }
    }

    private void Free()
    {
        _sheet.Dispose();
        _under.Dispose();
        _over.Dispose();
    }

    private void Redraw()
    {
        List<DecalLayer> now = [.. _stack.Below, .. _stack.Live.Select(layer => layer.Clone()), .. _stack.Above];
        var area = Changed(_shown, now);
        _shown = now;
        if (area.IsEmpty)
            return;

        using (var canvas = new SKCanvas(_sheet))
        {
            canvas.ClipRect(area);
            canvas.Clear();
            Lay(_under);
            LiveryPainter.Draw(canvas, _size, _map, _stack.Live);
            Lay(_over);

            void Lay(SKBitmap picture)
            {
                using var image = SKImage.FromPixels(picture.PeekPixels()); // shares them
                canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default);
            }
        }

        Texture.Update(_sheet.GetPixelSpan(), area.Left, area.Top, area.Width, area.Height);
    }

    /// <summary>The pixels of all layers that differ, or lie in another order.</summary>
    private SKRectI Changed(List<DecalLayer> before, List<DecalLayer> after)
    {
        int first = 0,
            last = 0,
            common = Math.Min(before.Count, after.Count);
        while (first < common && before[first].LooksLike(after[first]))
            first++;
        while (last < common - first && before[^(last + 1)].LooksLike(after[^(last + 1)]))
            last++;

        var area = SKRectI.Empty;
        foreach (var layer in before.Take(first..^last).Concat(after.Take(first..^last)))
        {
            var part = LiveryPainter.AreaOf(layer, _map, _size);
            area =
                area.IsEmpty ? part
                : part.IsEmpty ? area
                : SKRectI.Union(area, part);
        }

        return area;
    }

    /// <param name="Live">The layers themselves; the others are copies, which the background may read.</param>
    private sealed record Stack(List<DecalLayer> Below, IReadOnlyList<DecalLayer> Live, List<DecalLayer> Above)
    {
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

        public bool LooksLike(Stack other) => Alike(Below, other.Below) && Live.SequenceEqual(other.Live) && Alike(Above, other.Above);

        private static bool Alike(List<DecalLayer> layers, List<DecalLayer> others) =>
            layers.Count == others.Count && layers.Zip(others).All(pair => pair.First.LooksLike(pair.Second));
    }
}
