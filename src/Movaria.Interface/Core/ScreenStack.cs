namespace Movaria.Interface.Core;

/// <summary>
/// Which screen is open and where "back" leads. A covered screen is taken out of the tree, so it costs
/// nothing, but keeps its state and gets its focus back.
/// </summary>
public sealed class ScreenStack
{
    private const float Travel = 48;
    private readonly UiRoot _root;
    private readonly List<(Element Screen, Element? Focus)> _screens = [];

    public ScreenStack(UiRoot root)
    {
        _root = root;
        root.BackRequested += () => Pop();
    }

    public Element? Top => _screens.Count > 0 ? _screens[^1].Screen : null;

    public void Push(Element screen)
    {
        if (Top is { } covered)
        {
            _screens[^1] = (covered, _root.Focus.Current);
            Leave(covered, -Travel);
        }
        _screens.Add((screen, null));
        Enter(screen, Travel);
    }

    /// <summary>Closes the top screen; the first one stays.</summary>
    public void Pop()
    {
        if (_screens.Count < 2)
            return;
        Leave(_screens[^1].Screen, Travel);
        _screens.RemoveAt(_screens.Count - 1);
        var (screen, focus) = _screens[^1];
        Enter(screen, -Travel);
        if (focus?.Root is not null)
            _root.Focus.Set(focus, _root.Focus.RingVisible);
    }

    public void Reset(Element first)
    {
        if (Top is { } old)
            Leave(old, -Travel);
        _screens.Clear();
        _screens.Add((first, null));
        Enter(first, Travel);
    }

    private void Enter(Element screen, float from)
    {
        screen.Inert = false;
        _root.Screen.Content.Add(screen);
        screen.EnterFrom(from, 0);
    }

    private void Leave(Element screen, float to)
    {
        // A second quick press must not reach a screen that is on its way out.
        screen.Inert = true;
        _root.Focus.Set(null, _root.Focus.RingVisible);
        screen.FadeTo(0, Tempo.Quick);
        screen.SlideTo(to, 0, Tempo.Quick);
        screen.After(Tempo.Quick.Seconds, e =>
        {
            if (e != Top)
                e.RemoveFromParent();
        });
    }
}
