using System.Text;

namespace Movaria.Engine.Scenes;

/// <summary>Adds components and children to a new object. Nothing on it wakes up before the function returns.</summary>
public delegate void Template(SceneObject root);

/// <summary>Fills a scene with objects; may take several frames. Nothing in the scene is active until it is done.</summary>
public delegate Task SceneBuilder(Scene scene, CancellationToken cancel);

public enum SceneMode
{
    /// <summary>All other scenes are unloaded; objects kept across scenes stay.</summary>
    Single,

    /// <summary>The scene joins those that are loaded.</summary>
    Additive,
}

/// <summary>Objects that come and go together.</summary>
public sealed class Scene
{
    private readonly World _world;
    private SnapshotList<SceneObject> _roots;

    internal Scene(World world, string name)
    {
        _world = world;
        Name = name;
    }

    public string Name { get; }

    /// <summary>Where it was loaded from; empty if it was made without an asset.</summary>
    public string Address { get; internal init; } = "";

    public bool IsLoaded { get; private set; }

    internal bool IsGone { get; private set; }

    public Snapshot<SceneObject> Roots => _roots.Snapshot();

    internal ReadOnlySpan<SceneObject> RootSpan => _roots.Span;

    /// <summary>Makes an object; an empty one, or what a template makes of it.</summary>
    public SceneObject Create(string name, Template? template = null, Pose? at = null)
    {
        _world.Dispatcher.Verify();
        return new SceneObject(_world, this, name).Enter(null, template, at);
    }

    /// <summary>Makes an object from a template that is registered as an asset, and names it after the address.</summary>
    public SceneObject Spawn(string address, Pose? at = null) =>
        Create(Assets.NameIn(address), _world.Assets.Get<Template>(address), at).Holding(address);

    internal void Open()
    {
        IsLoaded = true;
        foreach (var root in Roots)
            root.UpdateActive();
    }

    /// <summary>Ends all objects together. What is made here afterwards is destroyed at once.</summary>
    internal void Close()
    {
        IsLoaded = false;
        IsGone = true;
        var leaving = _roots.Snapshot();
        _roots = default; // Else each root would have to be searched for as it leaves.
        foreach (var root in leaving)
            root.Destroy();
        _world.Life.TearDownPending();
    }

    internal void Describe(StringBuilder text)
    {
        text.AppendLine($"[{Name}]");
        foreach (var root in _roots.Span)
            root.Describe(text, "  ");
    }

    internal void AddRoot(SceneObject root) => _roots.Add(root);

    internal void RemoveRoot(SceneObject root) => _roots.Remove(root);
}
