using System.Text;

namespace Movaria.Engine.Scenes;

/// <summary>All scenes and objects of the game: makes them, finds them, ends them.</summary>
public sealed class World
{
    /// <summary>The scene's objects are gone: the moment to clear what was remembered about them.</summary>
    public static readonly Topic<Scene> SceneUnloaded = new("scene unloaded");

    private SnapshotList<Scene> _scenes;
    private CancellationTokenSource? _loading;

    internal World(IServiceProvider services, Dispatcher dispatcher, Clock time, Log log, Messenger messenger, Assets assets)
    {
        Services = services;
        Dispatcher = dispatcher;
        Time = time;
        Log = log;
        Messenger = messenger;
        Assets = assets;
        Life = new LifeCycle(log);
        KeptObjects = new Scene(this, "Kept");
        KeptObjects.Open();
        ActiveScene = AddScene("Start");
        ActiveScene.Open();
    }

    /// <summary>Where new objects without a parent go.</summary>
    public Scene ActiveScene { get; set; }

    /// <summary>The loaded scenes, without <see cref="KeptObjects"/>.</summary>
    public Snapshot<Scene> Scenes => _scenes.Snapshot();

    /// <summary>Objects that outlive every scene.</summary>
    public Scene KeptObjects { get; }

    internal IServiceProvider Services { get; }

    internal Dispatcher Dispatcher { get; }

    internal Clock Time { get; }

    internal Log Log { get; }

    internal Messenger Messenger { get; }

    internal Assets Assets { get; }

    internal LifeCycle Life { get; }

    /// <summary>Makes an object in the active scene. See <see cref="Scene.Create"/>.</summary>
    public SceneObject Create(string name, Template? template = null, Pose? at = null) => ActiveScene.Create(name, template, at);

    /// <summary>Makes an object from a registered template in the active scene. See <see cref="Scene.Spawn"/>.</summary>
    public SceneObject Spawn(string address, Pose? at = null) => ActiveScene.Spawn(address, at);

    /// <summary>The first component of a class or interface in all scenes. Quick: it looks only at such components.</summary>
    public T? Find<T>(Include include = Include.ActiveOnly)
        where T : class => Life.FindFirst<T>(include);

    /// <summary>All of a class or interface, those of one class in the order they were added.</summary>
    public List<T> FindAll<T>(Include include = Include.ActiveOnly, List<T>? into = null)
        where T : class
    {
        into ??= [];
        into.Clear();
        Life.FindAll(include, into);
        return into;
    }

    /// <summary>The first object that fits, in hierarchy order. Looks at every object: keep the result.</summary>
    public SceneObject? FindObject(Func<SceneObject, bool> fits, Include include = Include.ActiveOnly)
    {
        foreach (var scene in _scenes.Span)
        {
            if (FirstFitting(scene.RootSpan, fits, include) is { } found)
                return found;
        }

        return FirstFitting(KeptObjects.RootSpan, fits, include);
    }

    public SceneObject? FindObject(string name, Include include = Include.ActiveOnly) => FindObject(candidate => candidate.Name == name, include);

    public SceneObject? FindObject(Tag tag, Include include = Include.ActiveOnly) => FindObject(candidate => candidate.Tag == tag, include);

    /// <summary>
    /// Builds a scene that is registered as an asset. At the end of the frame in which it is complete, the old
    /// scenes go, then its objects wake up. If building fails, the old scenes stay and the task throws. A new load
    /// in single mode cancels one that is not finished.
    /// </summary>
    public async Task<Scene> LoadScene(string address, SceneMode mode = SceneMode.Single, CancellationToken cancel = default)
    {
        var build = Assets.Get<SceneBuilder>(address);
        var scene = new Scene(this, Assets.NameIn(address)) { Address = address };
        using var loading = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        if (mode == SceneMode.Single)
        {
            _loading?.Cancel();
            _loading = loading;
        }

        try
        {
            await build(scene, loading.Token);
            await Wait.EndOfFrame(loading.Token);
        }
        catch
        {
            scene.Close();
            throw;
        }
        finally
        {
            if (_loading == loading)
                _loading = null;
        }

        var others = Scenes;
        _scenes.Add(scene);
        if (mode == SceneMode.Single)
        {
            foreach (var other in others)
                Unload(other);
            ActiveScene = scene;
        }

        scene.Open();
        return scene;
    }

    /// <summary>Ends a scene and its objects now. Without any scene left, new objects go among the kept ones.</summary>
    public void Unload(Scene scene)
    {
        if (!_scenes.Remove(scene))
            return;

        // Still the active one, so that what its objects make with their last breath goes with it.
        scene.Close();
        if (ActiveScene == scene)
            ActiveScene = _scenes.Count > 0 ? _scenes[0] : KeptObjects;
        Messenger.Publish(SceneUnloaded, scene);
    }

    internal void Destroy(SceneObject target, bool now)
    {
        Dispatcher.Verify();
        if (!target.IsDestroyed)
            Life.Destroy(target, now);
    }

    internal void Destroy(Component component)
    {
        Dispatcher.Verify();
        Life.Destroy(component);
    }

    /// <summary>The tree of all objects with their components, for logs and failing tests.</summary>
    public override string ToString()
    {
        var text = new StringBuilder();
        foreach (var scene in _scenes.Span)
            scene.Describe(text);
        KeptObjects.Describe(text);
        return text.ToString();
    }

    internal void UnloadEverything()
    {
        foreach (var scene in Scenes)
            Unload(scene);
        KeptObjects.Close();
        Life.TearDownPending();
    }

    private static SceneObject? FirstFitting(ReadOnlySpan<SceneObject> objects, Func<SceneObject, bool> fits, Include include)
    {
        foreach (var candidate in objects)
        {
            if (include == Include.ActiveOnly && !candidate.ActiveInHierarchy)
                continue;
            if (fits(candidate))
                return candidate;
            if (FirstFitting(candidate.ChildSpan, fits, include) is { } found)
                return found;
        }

        return null;
    }

    private Scene AddScene(string name)
    {
        var scene = new Scene(this, name);
        _scenes.Add(scene);
        return scene;
    }
}
