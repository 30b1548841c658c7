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

    /// <summary>All on this object and below it, in hierarchy order.</summary>
    public List<T> GetAllInChildren<T>(Include include = Include.ActiveOnly)
        where T : class
    {
        var found = new List<T>();
        Collect(include, found);
        return found;
    }

    private void Collect<T>(Include include, List<T> into)
        where T : class
    {
        if (include == Include.ActiveOnly && !_isActive)
            return;

        foreach (var component in _components.Span)
        {
            if (component is T found)
                into.Add(found);
        }

        foreach (var child in _children.Span)
            child.Collect(include, into);
    }
}
