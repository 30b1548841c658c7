/*
 * Keeps the engine's record of components: an index by type for searches, one call list per frame
 * hook, and queues for first starts and for teardown. Adding a component registers it in the
 * index, while Join and Leave put it on and take it off the call lists. Each of the three frame
 * phases drains the start queue before it calls its hooks. Destruction takes components out of the
 * index at once, but their last hooks wait for TearDownPending unless the caller wants them now.
 */
namespace Movaria.Engine.Scenes;

/// <summary>Knows which components live, which hooks they have, and who is due to start or to be torn down.</summary>
internal sealed class LifeCycle(Log log)
{
    private readonly HookList<FixedStepHook> _fixedStep = new(log);
    private readonly HookList<FrameHook> _frame = new(log);
    private readonly HookList<LateFrameHook> _lateFrame = new(log);
    private readonly List<Component> _toStart = [];
    private readonly List<Component> _toTearDown = [];
    /// <summary>
    /// A stack rather than one shared buffer, because hooks can switch or destroy other branches
    /// while an outer call is still looping over its own list.
    /// </summary>
    private readonly Stack<List<Component>> _spareLists = new();
    /// <summary>
    /// Indexed by the component type's Id; a null entry, or an Id past the end, means no component
    /// of that type was registered yet.
    /// </summary>
    private ComponentList<TypeSlot>?[] _byType = [];

    public void Register(Component component)
    {
        int id = component.Type.Id;
        // Grows with room to spare: with 40 known types the array gets 56 entries, so the next few
        // new types need no resize.
        if (id >= _byType.Length)
            Array.Resize(ref _byType, ComponentType.All.Length + 16);

        (_byType[id] ??= new ComponentList<TypeSlot>()).Add(component);
    }

    public void Join(Component component, bool isStarted)
    {
        var hooks = component.Type.Hooks;
        // A component that joins again after Leave passes isStarted as true and so isn't queued
        // for a second start.
        if (!isStarted && (hooks & Hooks.Started) != 0)
            _toStart.Add(component);
        if ((hooks & Hooks.FixedStep) != 0)
            _fixedStep.Add(component);
        if ((hooks & Hooks.Frame) != 0)
            _frame.Add(component);
        if ((hooks & Hooks.LateFrame) != 0)
            _lateFrame.Add(component);
    }

    /// <summary>
    /// Touches only the call lists; the component stays in the type index, where a search with
    /// Include.Inactive still finds it.
    /// </summary>
    public void Leave(Component component)
    {
        _fixedStep.Remove(component);
        _frame.Remove(component);
        _lateFrame.Remove(component);
    }

    public void FixedStep()
    {
        StartPending();
        _fixedStep.CallAll();
    }

    public void Frame()
    {
        StartPending();
        _frame.CallAll();
    }

    public void LateFrame()
    {
        StartPending();
        _lateFrame.CallAll();
    }

    /// <summary>First every component of the branch is created, then each is enabled: none meets a half-made relative.</summary>
    public void BranchSwitched(SceneObject branch, bool active)
    {
        var components = TakeList();
        // Collects from switched-off children too, so Create reaches components that stay
        // inactive, and reaches them again at each later activation.
        branch.CollectComponents(components);
        if (active)
        {
            foreach (var component in components)
                component.Create();
        }

        foreach (var component in components)
        {
            if (!component.Object.ActiveInHierarchy)
                component.StopRoutines();
            component.Switch();
        }

        GiveBack(components);
    }

    public void Destroy(SceneObject branch, bool now)
    {
        var components = TakeList();
        branch.CollectComponents(components);
        branch.Leave();
        Silence(components);
        if (now)
            TearDown(components);
        else
            _toTearDown.AddRange(components);
        GiveBack(components);
    }

    public void Destroy(Component component)
    {
        component.Object.Forget(component);
        component.IsDestroyed = true;
        Unregister(component);
        component.Silence();
        _toTearDown.Add(component);
    }

    /// <summary>The end of the frame for all that was destroyed in it, and for what they destroy in turn.</summary>
    public void TearDownPending()
    {
        // Hooks may destroy more while this runs; those land in the emptied queue and get another
        // round, instead of changing the list being looped over.
        while (_toTearDown.Count > 0)
        {
            var components = TakeList();
            components.AddRange(_toTearDown);
            _toTearDown.Clear();
            TearDown(components);
            GiveBack(components);
        }
    }

    /// <summary>
    /// Goes type by type, then by slot, so the first match isn't the first in hierarchy order.
    /// </summary>
    public T? FindFirst<T>(Include include)
        where T : class
    {
        foreach (var type in ComponentTypes<T>.Matching)
        {
            if (type.Id >= _byType.Length || _byType[type.Id] is not { } components)
                continue;

            for (int i = 0; i < components.End; i++)
            {
                // Slots below End can be empty, hence the null test.
                if (components[i] is { } component && IsIncluded(component, include))
                    return (T)(object)component;
            }
        }

        return null;
    }

    /// <summary>
    /// Appends to the caller's list without clearing it.
    /// </summary>
    public void FindAll<T>(Include include, List<T> into)
        where T : class
    {
        foreach (var type in ComponentTypes<T>.Matching)
        {
            if (type.Id >= _byType.Length || _byType[type.Id] is not { } components)
                continue;

            for (int i = 0; i < components.End; i++)
            {
                if (components[i] is { } component && IsIncluded(component, include))
                    into.Add((T)(object)component);
            }
        }
    }

    /// <summary>
    /// Include.Inactive accepts active components as well.
    /// </summary>
    private static bool IsIncluded(Component component, Include include) => include == Include.Inactive || component.Object.ActiveInHierarchy;

    // A start may create more components; they are started in the same go.
    private void StartPending()
    {
        // Count is read anew each round, so starts queued meanwhile are reached; a foreach would
        // throw when the list grows.
        for (int i = 0; i < _toStart.Count; i++)
            _toStart[i].Start();
        _toStart.Clear();
    }

    private void Silence(List<Component> components)
    {
        // The whole branch leaves the index before the first component is silenced.
        foreach (var component in components)
            Unregister(component);
        foreach (var component in components)
            component.Silence();
    }

    private void Unregister(Component component)
    {
        var list = _byType[component.Type.Id]!;
        list.Remove(component);
        list.Tidy();
    }

    // All are disabled before the first is destroyed, so that each can still reach the others while it cleans up.
    private static void TearDown(List<Component> components)
    {
        foreach (var component in components)
            component.Switch();
        foreach (var component in components)
            component.TearDown();
    }

    private List<Component> TakeList() => _spareLists.TryPop(out var list) ? list : [];

    private void GiveBack(List<Component> list)
    {
        list.Clear();
        _spareLists.Push(list);
    }

    /// <summary>
    /// Gives the per-type list a writable reference to an int stored in the component itself.
    /// </summary>
    private readonly struct TypeSlot : IListSlot
    {
        public static ref int Of(Component component) => ref component.TypeSlot;
    }
}
