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

    /// <summary>1 for a single click, 2 for the second press of a double click.</summary>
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

    /// <summary>Reaches controls as <see cref="Accept"/>, unless the screen has something to confirm.</summary>
    Enter,
    Back,

    /// <summary>Reaches controls as <see cref="Back"/>, except on the keyboard on the screen, where it accepts the text.</summary>
    Start,
    Next,
    Previous,
    PageLeft,
    PageRight,
    Home,
    End,
    Backspace,
    Delete,
    Space,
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

    /// <summary>A text field keeps the arrows of a keyboard, but lets a gamepad go on to the next control.</summary>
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
