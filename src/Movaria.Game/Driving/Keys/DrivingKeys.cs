namespace Movaria.Game.Driving.Keys;

/// <summary>
/// Keyboard, gamepad and the buttons on the screen, read as <see cref="DrivingAction"/>s. It is silent while the game
/// is paused or loading, a popup or panel is open or somebody holds <see cref="Blocked"/>.
/// </summary>
public sealed class DrivingKeys(Devices devices, Clock time, UiRoot root) : FrameModule
{
    public const float StickDeadZone = 0.12f,
        TriggerDeadZone = 0.04f;

    private readonly HashSet<DrivingAction> _heldOnScreen = [],
        _pressedOnScreen = [];
    private readonly SharedKeys _shared = new();
    private DrivingAction? _owed;
    private bool _wasSilent;

    /// <summary>Hold it while something else owns the keys: a cutscene, the full map, a result screen.</summary>
    public Holds Blocked { get; } = new();

    /// <summary>Also true in the frame in which a menu closes, because the key that has closed it isn't meant for the car.</summary>
    public bool IsSilent => _wasSilent || IsTaken;

    public bool UsesPad => devices.UsesPad;

    /// <summary>Whether the gamepad's buttons have their second meaning now.</summary>
    public bool IsModifierDown => devices.IsDown(PadInput.Modifier);

    /// <summary>The right stick, for turning the view: right and down are positive.</summary>
    public Vector2 Look =>
        IsSilent ? default : new(Shape(devices.Axis(PadAxis.RightX), StickDeadZone), Shape(devices.Axis(PadAxis.RightY), StickDeadZone));

    /// <summary>The driving keys of who is on foot: right and forward.</summary>
    public Vector2 WalkKeys =>
        new(
            (IsDown(DrivingAction.SteerRight) ? 1 : 0) - (IsDown(DrivingAction.SteerLeft) ? 1 : 0),
            (IsDown(DrivingAction.Throttle) ? 1 : 0) - (IsDown(DrivingAction.Brake) ? 1 : 0)
        );

    /// <summary>The left stick of the gamepad, right and forward.</summary>
    public Vector2 WalkStick =>
        IsSilent ? default : new(Shape(devices.Axis(PadAxis.LeftX), StickDeadZone), -Shape(devices.Axis(PadAxis.LeftY), StickDeadZone));

    /// <summary>Something else has the player's hands now.</summary>
    public bool IsTaken =>
        Blocked.Any || time.Paused.Any || root.InputScope != root.Screen.Content || !root.TakesInput || root.Focus.Current is { TakesText: true };

    /// <summary>Takes out the dead zone, and bends the rest so that the first half of the way is finer.</summary>
    public static float Shape(float raw, float deadZone)
    {
        float way = Math.Clamp((MathF.Abs(raw) - deadZone) / (1 - deadZone), 0, 1);
        return MathF.CopySign(way * (0.45f + 0.55f * way), raw);
    }

    /// <summary>
    /// Brings an action to life that not every game has use for, and into the settings: so do it when the game starts, not
    /// with the level. Then ask for it as for any other.
    /// </summary>
    /// <param name="isAtHand">Whether there is something to act on just now. Only then does it take its key from others.</param>
    public void Answer(DrivingAction action, Func<bool> isAtHand) => _shared.Answer(action, isAtHand);

    public bool IsAnswered(DrivingBinding binding) => _shared.IsAnswered(binding);

    /// <summary>True for one frame: ask in <c>OnFrame</c>.</summary>
    public bool WasPressed(DrivingAction action) => !IsSilent && (_pressedOnScreen.Contains(action) || IsPressed(DrivingBinding.Of(action)));

    /// <summary>Works even while something else takes the keys, for a panel that waits for just this one.</summary>
    public bool WasAsked(DrivingAction action) =>
        IsPressed(DrivingBinding.Of(action))
        || (DrivingBinding.Of(action).Pad is { Axis: { } axis } pad && Shape(devices.Axis(axis) * pad.Sign, StickDeadZone) > 0.3f);

    /// <summary>Like <see cref="WasPressed"/>, but only for the button on the screen.</summary>
    public bool WasClicked(DrivingAction action) => _pressedOnScreen.Contains(action);

    /// <summary>Keys and buttons only; sticks and triggers are <see cref="Analog"/>.</summary>
    public bool IsDown(DrivingAction action)
    {
        var binding = DrivingBinding.Of(action);
        return !IsSilent
            && (
                _heldOnScreen.Contains(action)
                || (devices.IsDown(binding.Key) && _shared.Has(binding, binding.Key))
                || (devices.IsDown(binding.OtherKey) && _shared.Has(binding, binding.OtherKey))
                || (ButtonOf(binding) is { } button && devices.IsDown(button) && _shared.Has(binding, Key.None, binding.Pad))
            );
    }

    /// <summary>How far the action's trigger or stick is moved, 0 to 1.</summary>
    public float Analog(DrivingAction action)
    {
        if (IsSilent || DrivingBinding.Of(action).Pad is not { Axis: { } axis } pad)
            return 0;
        return MathF.Max(0, Shape(devices.Axis(axis) * pad.Sign, axis == PadAxis.LeftX ? StickDeadZone : TriggerDeadZone));
    }

    /// <summary>The key or button to name in a hint, for the device that the player used last: one that means this action just now.</summary>
    public string NameOf(DrivingAction action)
    {
        var binding = DrivingBinding.Of(action);
        if (UsesPad)
            return binding.Pad.Name;

        string name = HasKey(binding) || binding.OtherKey == Key.None ? binding.KeyName : binding.OtherKeyName;
        // A gear goes in only while the clutch is held.
        return action is >= DrivingAction.Gear1 and <= DrivingAction.GearReverse ? $"{NameOf(DrivingAction.Clutch)} + {name}" : name;
    }

    /// <summary>Whether its first key means this action just now, and not another that shares the key.</summary>
    public bool HasKey(DrivingBinding binding) => _shared.Has(binding, binding.Key);

    /// <inheritdoc cref="HasKey"/>
    public bool HasPad(DrivingBinding binding) => _shared.Has(binding, Key.None, binding.Pad);

    /// <summary>A button on the screen is one more key for its action.</summary>
    public void SetOnScreen(DrivingAction action, bool isDown)
    {
        if (!isDown)
            _heldOnScreen.Remove(action);
        else if (_heldOnScreen.Add(action))
            _pressedOnScreen.Add(action);
    }

    /// <summary>Counts as one press as soon as the car hears keys again: for a panel that has asked for it.</summary>
    public void PressLater(DrivingAction action) => _owed = action;

    protected override void EndFrame()
    {
        _wasSilent = IsTaken;
        _pressedOnScreen.Clear();
        _shared.EndFrame();
        if (_wasSilent || _owed is not { } action)
            return;

        _pressedOnScreen.Add(action);
        _owed = null;
    }

    private bool IsPressed(DrivingBinding binding) =>
        (devices.WasPressed(binding.Key) && _shared.Has(binding, binding.Key))
        || (devices.WasPressed(binding.OtherKey) && _shared.Has(binding, binding.OtherKey))
        || (ButtonOf(binding) is { } button && devices.WasPressed(button) && _shared.Has(binding, Key.None, binding.Pad));

    private PadButton? ButtonOf(DrivingBinding binding) => binding.Pad.IsSecond == IsModifierDown ? binding.Pad.Button : null;
}
