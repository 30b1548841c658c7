namespace Movaria.Engine.Input;

/// <summary>What keys and gamepad buttons mean to the interface.</summary>
internal static class InterfaceKeys
{
    /// <param name="shortcut">The letter that was pressed together with Control.</param>
    public static UiKey? Of(Key key, Key shortcut, bool shift, FocusNavigator focus) =>
        key switch
        {
            Key.Left => UiKey.Left,
            Key.Right => UiKey.Right,
            Key.Up => UiKey.Up,
            Key.Down => UiKey.Down,
            Key.Enter or Key.KeypadEnter => UiKey.Enter,
            Key.Escape => UiKey.Back,
            Key.Tab => shift ? UiKey.Previous : UiKey.Next,
            Key.PageUp => UiKey.PageLeft,
            Key.PageDown => UiKey.PageRight,
            Key.Home => UiKey.Home,
            Key.End => UiKey.End,
            Key.Delete => UiKey.Delete,
            // The rest have other jobs in a text.
            _ when focus.Current is { TakesText: true } => key == Key.Backspace ? UiKey.Backspace : ShortcutOf(shortcut),
            Key.Space => UiKey.Accept,
            Key.Backspace => UiKey.Back,
            Key.Q => UiKey.PageLeft,
            Key.E => UiKey.PageRight,
            _ when focus.Current is null || focus.IsWasdTaken => null,
            Key.A => UiKey.Left,
            Key.D => UiKey.Right,
            Key.W => UiKey.Up,
            Key.S => UiKey.Down,
            _ => null,
        };

    private static UiKey? ShortcutOf(Key letter) =>
        letter switch
        {
            Key.A => UiKey.SelectAll,
            Key.C => UiKey.Copy,
            Key.X => UiKey.Cut,
            Key.V => UiKey.Paste,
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
            PadButton.East => UiKey.Back,
            PadButton.Start => UiKey.Start,
            PadButton.West => UiKey.Backspace,
            PadButton.North => UiKey.Space,
            PadButton.LeftShoulder => UiKey.PageLeft,
            PadButton.RightShoulder => UiKey.PageRight,
            _ => null,
        };
}
