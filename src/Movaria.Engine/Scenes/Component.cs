namespace Movaria.Engine.Scenes;

/// <summary>
/// A piece of behaviour on a <see cref="SceneObject"/>. Override the hooks you need; those you leave alone
/// cost nothing.
/// </summary>
public abstract partial class Component : IComponent
{
    /// <summary>The object this component is on. Not known yet in the constructor: use <see cref="OnCreated"/>.</summary>
    public SceneObject Object =>
        _object ?? throw new InvalidOperationException($"{GetType().Name} is not on an object yet. Do this in OnCreated, not in the constructor.");

    public Transform Transform => Object.Transform;

    /// <summary>True from the moment of <see cref="Destroy"/> on.</summary>
    public bool IsDestroyed { get; internal set; }

    /// <summary>This component's own switch.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
            if (!IsDestroyed)
                Switch();
        }
    }

    /// <summary>Enabled, on an active object: the state in which the frame hooks are called.</summary>
    public bool ActiveAndEnabled => _isOn && !IsDestroyed;

    protected World World => Object.World;

    protected Clock Time => Object.World.Time;

    protected Log Log => Object.World.Log;

    /// <summary>Cancelled when this component is disabled, deactivated or destroyed; a new one serves the next time.</summary>
    protected CancellationToken UntilDisabled =>
        ActiveAndEnabled ? (_untilDisabled ??= new CancellationTokenSource()).Token : new CancellationToken(true);

    /// <summary>Cancelled when this component is destroyed.</summary>
    protected CancellationToken UntilDestroyed =>
        IsDestroyed ? new CancellationToken(true) : (_untilDestroyed ??= new CancellationTokenSource()).Token;

    /// <summary>Removes this component from its object. To destroy the whole object, write <c>Object.Destroy()</c>.</summary>
    public void Destroy()
    {
        if (!IsDestroyed)
            Object.World.Destroy(this);
    }

    public T? Get<T>()
        where T : class => Object.Get<T>();

    public override string ToString() => _object is null ? GetType().Name : $"{_object.Path} ({GetType().Name})";

    /// <summary>Once, inside the call that adds the component (or when its object first becomes active).</summary>
    protected virtual void OnCreated() { }

    /// <summary>Each time the component becomes active.</summary>
    protected virtual void OnEnabled() { }

    /// <summary>Once, before the first of the frame hooks. All that was created together exists by now.</summary>
    protected virtual void OnStarted() { }

    /// <summary>At the fixed rate of the game's rules and physics; <see cref="Clock.Delta"/> is the step.</summary>
    protected virtual void OnFixedStep() { }

    /// <summary>Once per picture.</summary>
    protected virtual void OnFrame() { }

    /// <summary>Once per picture, after every <see cref="OnFrame"/> and all routines.</summary>
    protected virtual void OnLateFrame() { }

    /// <summary>Each time the component stops being active, also right before it is destroyed.</summary>
    protected virtual void OnDisabled() { }

    /// <summary>Once, at the end. Only for components that had their <see cref="OnCreated"/>.</summary>
    protected virtual void OnDestroyed() { }

    /// <summary>
    /// Runs steps over several frames. The first step runs inside this call. The routine ends with this
    /// component, and when its object is deactivated; on an inactive object it ends at once.
    /// </summary>
    protected Routine StartRoutine(IEnumerator<Wait> steps)
    {
        var routine = new Routine(steps, World.Dispatcher.Waits, Log);
        if (!Object.ActiveInHierarchy || IsDestroyed)
        {
            if (!IsDestroyed)
                Log.Warning($"{this} is on an inactive object, where no routine can run.");
            routine.Stop();
            return routine;
        }

        _routines ??= [];
        _routines.RemoveAll(static old => !old.IsRunning);
        _routines.Add(routine);
        routine.Step();
        return routine;
    }

    /// <summary>Does something later, never inside this call. It is a routine, and ends as routines do.</summary>
    protected Routine Invoke(Action action, float delay, bool realTime = false)
    {
        return StartRoutine(Delayed());

        IEnumerator<Wait> Delayed()
        {
            yield return realTime ? Wait.RealSeconds(delay) : Wait.Seconds(delay);
            action();
        }
    }

    protected internal void StopRoutines()
    {
        if (_routines is not { } running)
            return;

        _routines = null;
        foreach (var routine in running)
            routine.Stop();
    }

    /// <summary>Disposes something together with this component, after its <see cref="OnDestroyed"/>.</summary>
    protected T Own<T>(T disposable)
        where T : IDisposable
    {
        if (_isTornDown)
            disposable.Dispose();
        else
            (_owned ??= []).Add(disposable);
        return disposable;
    }

    protected void Publish(Topic topic) => World.Messenger.Publish(topic);

    protected void Publish<T>(Topic<T> topic, T content) => World.Messenger.Publish(topic, content);

    /// <summary>Hears a topic until this component is destroyed, also while it is disabled.</summary>
    protected void Listen(Topic topic, Action handler) => World.Messenger.Subscribe(topic, handler, UntilDestroyed);

    /// <inheritdoc cref="Listen(Topic, Action)"/>
    protected void Listen<T>(Topic<T> topic, Action<T> handler) => World.Messenger.Subscribe(topic, handler, UntilDestroyed);

    /// <summary>Hears those messages only that the predicate lets through.</summary>
    protected void Listen<T>(Topic<T> topic, Action<T> handler, Predicate<T> predicate) =>
        World.Messenger.Subscribe(topic, handler, predicate, UntilDestroyed);
}
