using SkiaSharp;

namespace Movaria.Interface.Core;

/// <summary>
/// A layer of the interface, cached in its own texture and repainted only where something has changed. Frosted panels
/// of a layer show what lies under the whole layer.
/// </summary>
public sealed class UiLayer
{
    private List<Element> _layoutQueue = [],
        _layoutRound = [];

    internal UiLayer(UiRoot root)
    {
        Root = root;
        Content = new Element();
        Content.Attach(this);
    }

    public UiRoot Root { get; }
    public Element Content { get; }
    public DirtyRegion Dirty { get; } = new();

    /// <summary>Drawn under the layer's texture in every frame: the world behind it moves without a repaint.</summary>
    internal List<Panel> Glass { get; } = [];

    /// <summary>Each is drawn from a texture of its own, under that of the layer or on top of it.</summary>
    internal List<Element> Floating { get; } = [];
    internal OccupiedTiles Tiles { get; } = new();

    /// <summary>True when there is nothing to see, so that the layer costs nothing at all.</summary>
    public bool IsEmpty
    {
        get
        {
            for (var i = 0; i < Content.ChildList.Count; i++)
                if (Content.ChildList[i] is { Visible: true, Bounds.IsEmpty: false })
                    return false;
            return true;
        }
    }

    internal void QueueLayout(Element element)
    {
        if (!_layoutQueue.Contains(element))
            _layoutQueue.Add(element);
    }

    internal void Resize(SKSize size)
    {
        Content.Measure(size);
        Content.Arrange(new SKRect(0, 0, size.Width, size.Height));
        Dirty.Clear();
        Dirty.Add(Content.Bounds);
        // Their size in units may be the same, but not in pixels.
        foreach (var floating in Floating)
            floating.IsStale = true;
    }

    internal void RunLayout()
    {
        // Handlers may queue more while this runs; a few rounds settle every sane tree.
        for (var round = 0; round < 4 && _layoutQueue.Count > 0; round++)
        {
            // An element may also queue itself again, when its own layout shows or hides something in it.
            (_layoutRound, _layoutQueue) = (_layoutQueue, _layoutRound);
            foreach (var element in _layoutRound)
                if (element.Layer == this)
                    element.RunQueuedLayout();
            _layoutRound.Clear();
        }
    }

    internal void Paint(Painter painter) => Content.PaintTree(painter);

    internal void UpdateTiles() => Tiles.Update(Content);
}
