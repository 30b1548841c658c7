namespace Movaria.Engine.Scenes;

// The engine's side of a component: the steps from being added to being gone.
public abstract partial class Component
{
    internal int TypeSlot;
    internal int FixedStepSlot;
    internal int FrameSlot;
    internal int LateFrameSlot;

    private SceneObject? _object;
    private ComponentType? _type;
    private bool _enabled = true;
    private bool _isCreated;
    private bool _isOn;
    private bool _isStarted;
    private bool _isTornDown;
    private List<Routine>? _routines;
    private List<IDisposable>? _owned;
    private CancellationTokenSource? _untilDisabled;
    private CancellationTokenSource? _untilDestroyed;

    internal ComponentType Type => _type!;

    internal void AttachTo(SceneObject owner)
    {
        if (_object is not null)
            throw new InvalidOperationException($"{this} is already on an object; a component can't be moved or added twice.");

        _object = owner;
        _type = ComponentType.Of(GetType());
        _type.Inject(this, owner.World.Services);
    }

    /// <summary>First half of becoming active; does nothing when that has happened before.</summary>
    internal void Create()
    {
        if (_isCreated || IsDestroyed || !Object.ActiveInHierarchy)
            return;

        _isCreated = true;
        Guard(static component => component.OnCreated());
    }

    /// <summary>Second half: brings <see cref="ActiveAndEnabled"/> in line with the switches and tells the component.</summary>
    internal void Switch()
    {
        bool shouldBeOn = _isCreated && _enabled && !IsDestroyed && Object.ActiveInHierarchy;
        if (shouldBeOn == _isOn)
            return;

        _isOn = shouldBeOn;
        if (shouldBeOn)
        {
            World.Life.Join(this, _isStarted);
            Guard(static component => component.OnEnabled());
        }
        else
        {
            World.Life.Leave(this);
            Cancel(ref _untilDisabled);
            Guard(static component => component.OnDisabled());
        }
    }

    internal void Start()
    {
        if (_isStarted || !ActiveAndEnabled)
            return;

        _isStarted = true;
        Guard(static component => component.OnStarted());
    }

    /// <summary>Ends all that goes on by itself, as soon as the component is destroyed.</summary>
    internal void Silence()
    {
        World.Life.Leave(this);
        StopRoutines();
        Cancel(ref _untilDisabled);
        Cancel(ref _untilDestroyed);
    }

    /// <summary>The last hooks' second half; <see cref="Switch"/> is the first.</summary>
    internal void TearDown()
    {
        if (_isTornDown)
            return;

        _isTornDown = true;
        if (_isCreated)
            Guard(static component => component.OnDestroyed());
        for (int i = 0; i < _owned?.Count; i++)
            Dispose(_owned[i]);
        _owned = null;
    }

    internal void CallFixedStep() => OnFixedStep();

    internal void CallFrame() => OnFrame();

    internal void CallLateFrame() => OnLateFrame();

    /// <summary>Raises an event so that a listener that fails harms none of the others.</summary>
    private protected void Tell<T>(Action<T>? listeners, T news)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(news);
            }
            catch (Exception exception)
            {
                Log.Error(exception, $"A listener to {this} failed");
            }
        }
    }

    private void Dispose(IDisposable owned)
    {
        try
        {
            owned.Dispose();
        }
        catch (Exception exception)
        {
            Log.Error(exception, $"{this} failed to dispose {owned}");
        }
    }

    private void Cancel(ref CancellationTokenSource? source)
    {
        if (source is null)
            return;

        var ending = source;
        source = null;
        try
        {
            ending.Cancel();
        }
        catch (Exception exception)
        {
            Log.Error(exception, $"{this} failed to end something");
        }
    }

    // One faulty component must not take the others down.
    private void Guard(Action<Component> hook)
    {
        try
        {
            hook(this);
        }
        catch (Exception exception)
        {
            Log.Error(exception, $"{this} failed");
        }
    }
}
