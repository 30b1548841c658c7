namespace Movaria.Engine.Scenes;

internal interface IFrameHook : IListSlot
{
    static abstract void Call(Component component);
}

internal struct FixedStepHook : IFrameHook
{
    public static ref int Of(Component component) => ref component.FixedStepSlot;

    public static void Call(Component component) => component.CallFixedStep();
}

internal struct FrameHook : IFrameHook
{
    public static ref int Of(Component component) => ref component.FrameSlot;

    public static void Call(Component component) => component.CallFrame();
}

internal struct LateFrameHook : IFrameHook
{
    public static ref int Of(Component component) => ref component.LateFrameSlot;

    public static void Call(Component component) => component.CallLateFrame();
}

/// <summary>
/// The active components that override one hook. Only they cost anything, and calling them allocates nothing.
/// </summary>
internal sealed class HookList<THook>(Log log)
    where THook : struct, IFrameHook
{
    private readonly ComponentList<THook> _components = new();
    private Component? _called;
    private int _next;

    public void Add(Component component) => _components.Add(component);

    public void Remove(Component component) => _components.Remove(component);

    /// <summary>Calls those that are in the list now; who joins meanwhile has its turn in the next pass.</summary>
    public void CallAll()
    {
        _components.Tidy();
        int end = _components.End;
        _next = 0;
        while (_next < end)
        {
            try
            {
                CallUntil(end);
            }
            catch (Exception exception)
            {
                log.Error(exception, $"{_called} failed");
            }
        }

        _called = null;
    }

    // Counts on before each call, so that after an exception the pass goes on with the next component.
    private void CallUntil(int end)
    {
        while (_next < end)
        {
            if (_components[_next++] is { } component)
                THook.Call(_called = component);
        }
    }
}
