using System.Collections;

namespace Movaria.Interface.Core;

/// <summary>
/// A node of the interface tree. It can be used as it is to place children by their anchors;
/// layouts and controls derive from it. This part holds the tree; see the other parts for layout and painting.
/// </summary>
public partial class Element : IEnumerable<Element>
{
    internal readonly List<Element> ChildList = [];
    private Action<Element>? _attachedOnce;

    public Element? Parent { get; private set; }
    public UiLayer? Layer { get; private set; }
    public UiRoot? Root => Layer?.Root;
    public IReadOnlyList<Element> Children => ChildList;
    public string? Name { get; set; }

    /// <summary>For those who sort the children of a layer, and among what <see cref="Floats"/>: higher lies on top.</summary>
    public int Depth { get; set; }

    /// <summary>Adds a child; null is ignored so that screens can write optional content inline.</summary>
    public void Add(Element? child)
    {
        if (child is not null)
            Insert(ChildList.Count - (child.Parent == this ? 1 : 0), child);
    }

    public void Insert(int index, Element child)
    {
        child.Parent?.Remove(child);
        child.Parent = this;
        ChildList.Insert(index, child);
        if (Layer is not null)
            child.Attach(Layer);
        InvalidateLayout();
        child.InvalidateSubtree();
    }

    public void Remove(Element child)
    {
        if (child.Parent != this)
            return;
        child.InvalidateSubtree();
        if (Layer is not null)
            child.Detach();
        ChildList.Remove(child);
        child.Parent = null;
        InvalidateLayout();
    }

    public void Clear()
    {
        for (var i = ChildList.Count - 1; i >= 0; i--)
            Remove(ChildList[i]);
    }

    public void RemoveFromParent() => Parent?.Remove(this);

    public T? Find<T>(string name)
        where T : Element
    {
        if (Name == name && this is T match)
            return match;
        foreach (var child in ChildList)
            if (child.Find<T>(name) is { } found)
                return found;
        return null;
    }

    public bool IsInside(Element ancestor)
    {
        for (var e = this; e is not null; e = e.Parent)
            if (e == ancestor)
                return true;
        return false;
    }

    /// <summary>Runs once the element and all in it are part of a live tree: at once if they already are.</summary>
    public void WhenAttached(Action<Element> action)
    {
        if (Layer is not null)
            action(this);
        else
            _attachedOnce += action;
    }

    protected virtual void OnAttached() { }

    protected virtual void OnDetached() { }

    internal void Attach(UiLayer layer)
    {
        Layer = layer;
        if (Floats)
            layer.Floating.Add(this);
        OnAttached();
        // What that has added is attached already.
        for (var i = 0; i < ChildList.Count; i++)
            if (ChildList[i].Layer is null)
                ChildList[i].Attach(layer);
        var once = _attachedOnce;
        _attachedOnce = null;
        once?.Invoke(this);
    }

    internal void Detach()
    {
        for (var i = 0; i < ChildList.Count; i++)
            ChildList[i].Detach();
        OnDetached();
        if (Floats)
            Layer!.Floating.Remove(this);
        Root?.Forget(this);
        Layer = null;
    }

    IEnumerator<Element> IEnumerable<Element>.GetEnumerator() => ChildList.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => ChildList.GetEnumerator();
}
