namespace Movaria.Engine.Picture;

/// <summary>Something in the renderer that follows its object.</summary>
public abstract class Placed : Component
{
    [Inject]
    private PictureModule _picture;
    private uint _shownVersion;

    internal int Index { get; set; }

    protected override void OnEnabled()
    {
        _picture.Placed.Add(this);
        _shownVersion = Transform.Version;
        OnMoved();
    }

    protected override void OnDisabled() => _picture.Placed.Remove(this);

    /// <summary>When it becomes active, and before each picture for which the object has moved.</summary>
    protected abstract void OnMoved();

    internal void Follow()
    {
        if (_shownVersion == Transform.Version)
            return;

        _shownVersion = Transform.Version;
        OnMoved();
    }
}

internal sealed class PlacedList
{
    private readonly List<Placed> _all = [];

    public void Add(Placed placed)
    {
        placed.Index = _all.Count;
        _all.Add(placed);
    }

    public void Remove(Placed placed)
    {
        (_all[placed.Index] = _all[^1]).Index = placed.Index;
        _all.RemoveAt(_all.Count - 1);
    }

    public void Follow()
    {
        foreach (var placed in _all)
            placed.Follow();
    }
}
