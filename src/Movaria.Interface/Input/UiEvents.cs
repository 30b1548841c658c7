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
    public int Clicks;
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
    SelectAll,
    Copy,
    Cut,
    Paste,
}

public struct KeyEvent
{
    public UiKey Key;
    public bool Shift,
        Control;

    /// <summary>True for keyboard keys: a text field lets a gamepad leave, but keeps the arrow keys.</summary>
    public bool FromKeyboard;
    public bool Handled;
}

public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>Lets the host open an on-screen keyboard or place the window of an input method.</summary>
public interface ITextInputHost
{
    void Start(SKRect caretInPixels);
    void Stop();
}
