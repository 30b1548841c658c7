namespace Movaria.Game.Driving.Keys;

/// <summary>A button, a trigger or one direction of a stick; the default is none.</summary>
/// <param name="IsSecond">The button's second meaning, which it has while <see cref="Modifier"/> is held.</param>
/// <param name="Detour">What hints name for an action that has no button of its own, but is reached by others.</param>
public readonly record struct PadInput(PadButton? Button = null, bool IsSecond = false, PadAxis? Axis = null, int Sign = 1, string? Detour = null)
{
    /// <summary>A car has more switches than a gamepad has buttons.</summary>
    public const PadButton Modifier = PadButton.RightShoulder;

    /// <summary>Such as "RT" or "RB + A"; empty for none.</summary>
    public string Name => IsSecond ? $"{NameOf(Modifier)} + {ShortName}" : ShortName;

    /// <summary>Without the modifier.</summary>
    public string ShortName =>
        Axis switch
        {
            PadAxis.LeftTrigger => "LT",
            PadAxis.RightTrigger => "RT",
            PadAxis.LeftX => Sign < 0 ? "LS ←" : "LS →",
            _ => Button is { } button ? NameOf(button) : Detour ?? "",
        };

    public static string NameOf(PadButton button) =>
        button switch
        {
            PadButton.South => "A",
            PadButton.East => "B",
            PadButton.West => "X",
            PadButton.North => "Y",
            PadButton.LeftShoulder => "LB",
            PadButton.RightShoulder => "RB",
            PadButton.LeftStick => "L3",
            PadButton.RightStick => "R3",
            PadButton.Up => "↑",
            PadButton.Down => "↓",
            PadButton.Left => "←",
            PadButton.Right => "→",
            PadButton.Back => "Back",
            _ => "Start",
        };
}
