using SkiaSharp;

namespace Movaria.Interface.Input;

public enum PointerButton
{
    Primary,
    Secondary,
    Middle,
}

/// <summary>Passed by reference up the tree until somebody sets <see cref="Handled"/>.</summary>
public struct PointerEvent
{
    public int Id;

    /// <summary>In the coordinates of the layer; use <see cref="Element.FromLayer"/> for local ones.</summary>
    public SKPoint Position;
    public SKPoint Wheel;
    public PointerButton Button;
    public bool Handled;
}

/// <summary>What a key or a gamepad button means to the interface; the host maps real keys to these.</summary>
public enum UiKey
{
    Left,
    Right,
    Up,
    Down,
    Accept,
    Back,
    Next,
    Previous,
    PageLeft,
    PageRight,
    Home,
    End,
    Backspace,
    Delete,
}

public struct KeyEvent
{
    public UiKey Key;
    public bool Handled;
}

/// <summary>Lets the host open an on-screen keyboard or place the window of an input method.</summary>
public interface ITextInputHost
{
    void Start(SKRect caretInPixels);
    void Stop();
}
