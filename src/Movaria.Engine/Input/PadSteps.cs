namespace Movaria.Engine.Input;

/// <summary>
/// Turns the left stick and a held direction button into steps through a menu, as a held key repeats. So does the button
/// that erases letters, but only while typing: elsewhere it deletes more than that.
/// </summary>
internal sealed class PadSteps
{
    private const float Threshold = 0.6f,
        FirstRepeat = 0.4f,
        Repeat = 0.11f;

    private UiKey? _held;
    private float _untilNext;

    public UiKey? Next(Devices devices, bool isTyping, float seconds)
    {
        var button = DirectionOfButtons(devices) ?? (isTyping && devices.IsDown(PadButton.West) ? UiKey.Backspace : null);
        var now = button ?? DirectionOfStick(devices);
        if (now != _held)
        {
            (_held, _untilNext) = (now, FirstRepeat);
            // A button has made its first step when it went down.
            return button is null ? now : null;
        }

        _untilNext -= seconds;
        if (_untilNext > 0)
            return null;
        _untilNext = Repeat;
        return now;
    }

    private static UiKey? DirectionOfButtons(Devices devices) =>
        devices.IsDown(PadButton.Left) ? UiKey.Left
        : devices.IsDown(PadButton.Right) ? UiKey.Right
        : devices.IsDown(PadButton.Up) ? UiKey.Up
        : devices.IsDown(PadButton.Down) ? UiKey.Down
        : null;

    private static UiKey? DirectionOfStick(Devices devices)
    {
        float x = devices.Axis(PadAxis.LeftX),
            y = devices.Axis(PadAxis.LeftY);
        if (MathF.Max(MathF.Abs(x), MathF.Abs(y)) < Threshold)
            return null;
        return MathF.Abs(x) > MathF.Abs(y) ? (x < 0 ? UiKey.Left : UiKey.Right) : (y < 0 ? UiKey.Up : UiKey.Down);
    }
}
