using System.Text;

namespace Movaria.Engine.Scenes;

/// <summary>
/// A node of the world: a name, a place, children, and components that give it behaviour. A destroyed object
/// stays callable but is found by nobody; test stored references with <c>IsAlive</c> or <c>Alive</c>.
/// </summary>
public sealed partial class SceneObject : ILifetime
{
    private SnapshotList<SceneObject> _children;
    private SnapshotList<Component> _components;
    private bool _active = true;
    private bool _isActive;
    private bool _isUnfinished;

    internal SceneObject(World world, Scene scene, string name)
    {
        World = world;
        Scene = scene;
        Name = name;
        Transform = new Transform(this);
    }

    public World World { get; }

    public Scene Scene { get; private set; }

    public string Name { get; set; }

    public Tag Tag { get; set; }

    public Layers Layer { get; set; } = Layers.Default;

    public Transform Transform { get; }

    public SceneObject? Parent { get; private set; }

    public Snapshot<SceneObject> Children => _children.Snapshot();

    /// <summary>True from the moment of <see cref="Destroy"/> on.</summary>
    public bool IsDestroyed { get; private set; }

    /// <summary>This object's own switch; its parents have theirs.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            _active = value;
            UpdateActive();
        }
    }

    /// <summary>Whether this object and all above it are switched on.</summary>
    public bool ActiveInHierarchy => _isActive && !IsDestroyed;

    /// <summary>Names from the root down to here, for messages to people.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    internal ReadOnlySpan<SceneObject> ChildSpan => _children.Span;

    /// <summary>
    /// Puts a component on this object. Values set in its initializer are there before its OnCreated:
    /// <c>horn.Add(new Voice { Pitch = 1.2f })</c>.
    /// </summary>
    public T Add<T>(T component)
        where T : Component
    {
        World.Dispatcher.Verify();
        component.AttachTo(this);
        _components.Add(component);
        if (IsDestroyed)
        {
            component.IsDestroyed = true;
            return component;
        }

        World.Life.Register(component);
        component.Create();
        component.Switch();
        return component;
    }

    public T Add<T>()
        where T : Component, new() => Add(new T());

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add(new T());

    /// <summary>Makes an object below this one; an empty one, or what a template makes of it.</summary>
    /// <param name="at">The place relative to this object.</param>
    public SceneObject AddChild(string name, Template? template = null, Pose? at = null)
    {
        World.Dispatcher.Verify();
        return new SceneObject(World, Scene, name).Enter(this, template, at);
    }

    /// <summary>Like <see cref="Scene.Spawn"/>, below this object.</summary>
    /// <param name="at">The place relative to this object.</param>
    public SceneObject SpawnChild(string address, Pose? at = null) =>
        AddChild(Assets.NameIn(address), World.Assets.Get<Template>(address), at).Holding(address);

    /// <summary>Hangs this object below another, or makes it a root of its scene.</summary>
    public void SetParent(SceneObject? parent, bool keepWorldPose = true)
    {
        World.Dispatcher.Verify();
        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} can't be placed below itself.");
        }

        if (IsDestroyed)
            return;
        if (parent is { IsDestroyed: true })
        {
            Destroy();
            return;
        }

        MoveTo(parent, parent?.Scene ?? Scene, keepWorldPose);
    }

    /// <summary>Lets this object live on when its scene is unloaded. It leaves its parent for that.</summary>
    public void KeepAcrossScenes()
    {
        if (!IsDestroyed)
            MoveTo(null, World.KeptObjects, keepWorldPose: true);
    }

    /// <summary>
    /// Destroys this object and all below it. For everybody else it is gone at once; its own OnDisabled and
    /// OnDestroyed come at the end of the frame, when its relatives can still be reached.
    /// </summary>
    public void Destroy() => World.Destroy(this, now: false);

    /// <summary>Like <see cref="Destroy"/>, with the last hooks inside this call.</summary>
    public void DestroyNow() => World.Destroy(this, now: true);

    /// <summary>Calls every component here and below that implements an interface, inactive ones too.</summary>
    public void Broadcast<T>(Action<T> call)
        where T : class
    {
        foreach (var receiver in GetAllInChildren<T>(Include.Inactive))
        {
            try
            {
                call(receiver);
            }
            catch (Exception exception)
            {
                World.Log.Error(exception, $"{receiver} failed");
            }
        }
    }

    public override string ToString() => IsDestroyed ? $"{Path} (destroyed)" : Path;

    internal void Forget(Component component) => _components.Remove(component);

    /// <summary>Gives a new object its place, lets its template put everything on it, then wakes it up.</summary>
    internal SceneObject Enter(SceneObject? parent, Template? template, Pose? at)
    {
        Parent = parent;
        if (at is { } pose)
            Transform.LocalPose = pose;
        Link();
        try
        {
            _isUnfinished = true;
            template?.Invoke(this);
        }
        catch
        {
            Destroy();
            throw;
        }

        _isUnfinished = false;
        if (parent is { IsDestroyed: true } || Scene.IsGone)
            Destroy();
        else
            UpdateActive();
        return this;
    }

    /// <summary>Keeps what a template has loaded until this object, made from it, is gone.</summary>
    internal SceneObject Holding(string templateAddress)
    {
        Add(new AssetUser(World.Assets.Load<Template>(templateAddress)));
        return this;
    }

    /// <summary>
    /// Takes this branch out of the world, so that no search finds it. Inside it stays as it was, and its
    /// way up too: code that cleans up still reaches its relatives.
    /// </summary>
    internal void Leave()
    {
        Unlink();
        MarkDestroyed();
    }

    internal void CollectComponents(List<Component> into)
    {
        foreach (var component in _components.Span)
            into.Add(component);
        foreach (var child in _children.Span)
            child.CollectComponents(into);
    }

    /// <summary>Works out anew who is active from here down, then tells the components, parents first.</summary>
    internal void UpdateActive()
    {
        bool active = _active && !_isUnfinished && (Parent?._isActive ?? Scene.IsLoaded);
        if (active == _isActive || IsDestroyed)
            return;

        SetActive(active);
        World.Life.BranchSwitched(this, active);
    }

    internal void Describe(StringBuilder text, string indent)
    {
        text.Append(indent).Append(Name).Append(_isActive ? "" : " (inactive)").Append(": ");
        text.AppendJoin(", ", _components.Snapshot().Select(component => component.GetType().Name)).AppendLine();
        foreach (var child in _children.Span)
            child.Describe(text, indent + "  ");
    }

    private void SetActive(bool active)
    {
        _isActive = active;
        foreach (var child in _children.Span)
        {
            bool childActive = active && child._active && !child._isUnfinished;
            if (childActive != child._isActive)
                child.SetActive(childActive);
        }
    }

    private void MoveTo(SceneObject? parent, Scene scene, bool keepWorldPose)
    {
        var pose = Transform.Pose;
        Unlink();
        SetScene(scene);
        Parent = parent;
        Transform.MarkStale();
        if (keepWorldPose)
            Transform.Pose = pose;
        Link();
        UpdateActive();
    }

    private void SetScene(Scene scene)
    {
        if (Scene == scene)
            return;

        Scene = scene;
        foreach (var child in _children.Span)
            child.SetScene(scene);
    }

    private void Link()
    {
        if (Parent is { } parent)
            parent._children.Add(this);
        else
            Scene.AddRoot(this);
    }

    private void Unlink()
    {
        if (Parent is { } parent)
            parent._children.Remove(this);
        else
            Scene.RemoveRoot(this);
    }

    private void MarkDestroyed()
    {
        IsDestroyed = true;
        foreach (var component in _components.Span)
            component.IsDestroyed = true;
        foreach (var child in _children.Span)
            child.MarkDestroyed();
    }
}
