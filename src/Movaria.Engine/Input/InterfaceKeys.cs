namespace Movaria.Engine.Input;

/// <summary>What keys and gamepad buttons mean to the interface.</summary>
internal static class InterfaceKeys
{
    public static UiKey? Of(Key key, bool shift, bool control) =>
        key switch
        {
            Key.Left => UiKey.Left,
            Key.Right => UiKey.Right,
            Key.Up => UiKey.Up,
            Key.Down => UiKey.Down,
            Key.Enter or Key.KeypadEnter => UiKey.Accept,
            Key.Escape => UiKey.Back,
            Key.Tab => shift ? UiKey.Previous : UiKey.Next,
            Key.PageUp or Key.Q => UiKey.PageLeft,
            Key.PageDown or Key.E => UiKey.PageRight,
            Key.Home => UiKey.Home,
            Key.End => UiKey.End,
            Key.Backspace => UiKey.Backspace,
            Key.Delete => UiKey.Delete,
            Key.A when control => UiKey.SelectAll,
            Key.C when control => UiKey.Copy,
            Key.X when control => UiKey.Cut,
            Key.V when control => UiKey.Paste,
            _ => null,
        };

    public static UiKey? Of(PadButton button) =>
        button switch
        {
            PadButton.Left => UiKey.Left,
            PadButton.Right => UiKey.Right,
            PadButton.Up => UiKey.Up,
            PadButton.Down => UiKey.Down,
            PadButton.South => UiKey.Accept,
            PadButton.East or PadButton.Start => UiKey.Back,
            PadButton.LeftShoulder => UiKey.PageLeft,
            PadButton.RightShoulder => UiKey.PageRight,
            _ => null,
        };
}
