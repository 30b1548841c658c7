namespace Movaria.Engine.Scenes;

/// <summary>Which objects a search looks at.</summary>
public enum Include
{
    ActiveOnly,
    Inactive,
}

// Searches from an object up and down. They include the object itself, and never find what is destroyed.
public sealed partial class SceneObject
{
    /// <summary>The first component of a class or interface on this object.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in _components.Span)
        {
            if (component is T found)
                return found;
        }

        return null;
    }

    /// <summary>All of a class or interface on this object. Pass a list of yours to reuse its memory.</summary>
    public List<T> GetAll<T>(List<T>? into = null)
        where T : class
    {
        into ??= [];
        into.Clear();
        CollectOwn(into);
        return into;
    }

    /// <summary>Like <see cref="Get{T}"/>, for a component that has to be there.</summary>
    public T GetRequired<T>()
        where T : class => Get<T>() ?? throw new InvalidOperationException($"{Path} has no {typeof(T).Name}.");

    /// <summary>The first on this object or above it.</summary>
    public T? GetInParents<T>()
        where T : class
    {
        for (var current = this; current is not null; current = current.Parent)
        {
            if (current.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The first on this object or below it, in hierarchy order.</summary>
    public T? GetInChildren<T>(Include include = Include.ActiveOnly)
        where T : class
    {
        if (include == Include.ActiveOnly && !_isActive)
            return null;
        if (Get<T>() is { } own)
            return own;

        foreach (var child in _children.Span)
        {
            if (child.GetInChildren<T>(include) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All on this object and below it, in hierarchy order. Pass a list of yours to reuse its memory.</summary>
    public List<T> GetAllInChildren<T>(Include include = Include.ActiveOnly, List<T>? into = null)
        where T : class
    {
        into ??= [];
        into.Clear();
        Collect(include, into);
        return into;
    }

    /// <summary>An object below this one by its path: <c>Find("Body/Door")</c>. Inactive ones are found too.</summary>
    public SceneObject? Find(string path)
    {
        var current = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            current = current.Child(path.AsSpan()[part]);
            if (current is null)
                return null;
        }

        return current;
    }

    private void Collect<T>(Include include, List<T> into)
        where T : class
    {
        if (include == Include.ActiveOnly && !_isActive)
            return;

        CollectOwn(into);
        foreach (var child in _children.Span)
            child.Collect(include, into);
    }

    private void CollectOwn<T>(List<T> into)
        where T : class
    {
        foreach (var component in _components.Span)
        {
            if (component is T found)
                into.Add(found);
        }
    }

    private SceneObject? Child(ReadOnlySpan<char> name)
    {
        foreach (var child in _children.Span)
        {
            if (name.SequenceEqual(child.Name))
                return child;
        }

        return null;
    }
}
