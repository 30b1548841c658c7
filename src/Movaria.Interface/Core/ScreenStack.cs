namespace Movaria.Interface.Core;

public interface IStackedScreen
{
    void Open();
    void Close();
}

/// <summary>
/// Which screen is open and where "back" leads. Covering a screen closes it, uncovering opens it again, so there is
/// never more than one. A screen may go on to another from inside its <see cref="IStackedScreen.Open"/>.
/// </summary>
public sealed class ScreenStack<T>
    where T : class, IStackedScreen
{
    private readonly List<T> _screens = [];

    public T? Top => _screens.Count > 0 ? _screens[^1] : null;
    public int Count => _screens.Count;

    /// <summary>Whether it is open or "back" leads to it.</summary>
    public bool Contains(T screen) => _screens.Contains(screen);

    /// <summary>A screen that is in the history already is gone back to, so "back" never runs in circles.</summary>
    public void Push(T screen)
    {
        if (screen == Top)
            return;
        Top?.Close();
        if (_screens.IndexOf(screen) is >= 0 and var known)
            _screens.RemoveRange(known, _screens.Count - known);
        _screens.Add(screen);
        screen.Open();
    }

    /// <summary>Closes the top screen; the first one stays.</summary>
    public void Pop()
    {
        if (_screens.Count > 1)
            Push(_screens[^2]);
    }

    /// <param name="leaving">Told of each screen that is left, the open one first.</param>
    public void PopToFirst(Action<T>? leaving = null)
    {
        if (_screens.Count < 2)
            return;
        for (int i = _screens.Count - 1; i > 0; i--)
            leaving?.Invoke(_screens[i]);
        Push(_screens[0]);
    }

    /// <summary>Puts a screen at the bottom of the history without opening it.</summary>
    public void SlipUnder(T screen)
    {
        if (_screens.Count > 0 && !_screens.Contains(screen))
            _screens.Insert(0, screen);
    }

    /// <summary>Forgets the way back; the open screen stays.</summary>
    public void ClearHistory() => _screens.RemoveRange(0, Math.Max(0, _screens.Count - 1));
}
