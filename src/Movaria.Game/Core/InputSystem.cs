namespace Movaria.Game.Core;

/// <summary>
/// Touches, clicks and a few keys by what they mean, for those who drag, tap and pinch. Without a finger the left
/// mouse button is the first touch: a click is both <c>TouchPress1</c> and <c>LeftClick</c>, so listen to one of them.
/// </summary>
public sealed class InputSystem(Devices devices) : FrameModule
{
    private Touch _first;
    private Touch _second;

    public TouchControlsActions TouchControls => new(_first, _second);

    public KeyboardActions Keyboard => new(devices);

    protected override void BeginFrame()
    {
        _first = devices.Fingers.Count > 0 || _first is { Press.IsPressed: true, Id: > 0 } ? FingerTouch(0, _first) : MouseTouch();
        _second = FingerTouch(1, _second);
    }

    private Touch MouseTouch()
    {
        var press = Keyboard.LeftClickHold;
        return press.IsPressed
            ? new Touch(0, press, devices.Pointer, press.WasPressed ? default : devices.PointerMove, devices.PressIsOnInterface)
            : new Touch { Press = press };
    }

    private Touch FingerTouch(int index, Touch before)
    {
        if (index >= devices.Fingers.Count)
            return new Touch { Press = new ButtonAction { WasReleased = before.Press.IsPressed } };

        // When the first of two fingers goes, the other takes its place: that is no leap across the screen.
        var finger = devices.Fingers[index];
        bool goesOn = before.Press.IsPressed && before.Id == finger.Id;
        var press = new ButtonAction { IsPressed = true, WasPressed = !before.Press.IsPressed };
        return new Touch(finger.Id, press, finger.Position, goesOn ? finger.Position - before.Position : default, finger.IsOnInterface);
    }

    public readonly record struct TouchControlsActions(Touch Touch1, Touch Touch2)
    {
        public Touch FirstTouch => Touch1;
        public Touch SecondTouch => Touch2;
        public ButtonAction TouchPress1 => Touch1.Press;
        public ButtonAction TouchPress2 => Touch2.Press;
        public Vector2 TouchPos1 => Touch1.Position;
        public Vector2 TouchPos2 => Touch2.Position;
    }

    public readonly struct KeyboardActions(Devices devices)
    {
        public ButtonAction D => Of(Key.D);
        public ButtonAction O => Of(Key.O);
        public ButtonAction P => Of(Key.P);
        public ButtonAction E => Of(Key.E);
        public ButtonAction V => Of(Key.V);
        public ButtonAction Escape => Of(Key.Escape);
        public ButtonAction LeftArrow => Of(Key.Left);
        public ButtonAction RightArrow => Of(Key.Right);
        public ButtonAction LeftControl => Of(Key.LeftControl);
        public ButtonAction Keypad1 => Of(Key.Digit1);
        public ButtonAction Keypad2 => Of(Key.Digit2);

        /// <summary>Stands in for the pinch.</summary>
        public Vector2 Scroll => devices.Wheel;
        public Vector2 LeftClickPos => devices.Pointer;
        public bool LeftClick => devices.WasPressed(PointerButton.Primary);
        public bool LeftClickUp => devices.WasReleased(PointerButton.Primary);
        public ButtonAction LeftClickHold => new(devices.IsDown(PointerButton.Primary), LeftClick, LeftClickUp);

        private ButtonAction Of(Key key) => new(devices.IsDown(key), devices.WasPressed(key), devices.WasReleased(key));
    }
}

/// <summary>Held now; went down in this frame; went up in this frame.</summary>
public readonly record struct ButtonAction(bool IsPressed, bool WasPressed, bool WasReleased);

/// <summary>A finger or the held mouse button, in pixels from the top left corner. While it is up, it is at (0, 0).</summary>
public readonly record struct Touch(int Id, ButtonAction Press, Vector2 Position, Vector2 Delta, bool IsOnInterface);
