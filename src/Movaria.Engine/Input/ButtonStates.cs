namespace Movaria.Engine.Input;

/// <summary>Which buttons of one device are held, and which went down or up in this frame.</summary>
internal sealed class ButtonStates(int count)
{
    private readonly bool[] _held = new bool[count];
    private readonly bool[] _pressed = new bool[count];
    private readonly bool[] _released = new bool[count];

    public bool IsDown(int button) => _held[button];

    public bool WasPressed(int button) => _pressed[button];

    public bool AnyPressed => Array.IndexOf(_pressed, true) >= 0;

    public bool WasReleased(int button) => _released[button];

    /// <summary>False if nothing changes, as for a key that repeats or a button that we have no name for.</summary>
    public bool Set(int button, bool isDown)
    {
        if ((uint)button >= count || _held[button] == isDown)
            return false;

        _held[button] = isDown;
        (isDown ? _pressed : _released)[button] = true;
        return true;
    }

    public void ReleaseAll()
    {
        for (int button = 0; button < count; button++)
            Set(button, false);
    }

    public void BeginFrame()
    {
        Array.Clear(_pressed);
        Array.Clear(_released);
    }
}
