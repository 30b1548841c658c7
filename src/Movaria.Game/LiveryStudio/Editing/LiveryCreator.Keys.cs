namespace Movaria.Game.LiveryStudio.Editing;

// Keys and taps. While the player types, all keys belong to the text.
public sealed partial class LiveryCreator
{
    /// <summary>Pixels below which a press and its release are a tap.</summary>
    public const float CLICK_DRAG_THRESHOLD = 5;

    private const float ScaleSensitivity = 1,
        RotateSensitivity = 1;

    private Vector2? _mouseDownPos;
    private IDisposable? _viewHeld;

    /// <summary>A drag beside the selection scales or turns it, or else the next layer.</summary>
    public bool IsShaping => _viewHeld is not null;

    /// <summary>What a drag does now: Shift and Control stand in for the other modes.</summary>
    public LiveryEditMode DragMode =>
        _devices.IsDown(Key.LeftShift) ? LiveryEditMode.Scale
        : _devices.IsDown(Key.LeftControl) ? LiveryEditMode.Rotate
        : ActiveEditMode;

    private bool HearsPlayer => _root.TakesInput && _root.InputScope == _root.Screen.Content;

    /// <summary>The size after a drag of so many pixels to the right.</summary>
    public static float DraggedScale(float start, float pixels) => MathF.Max(LiveryBrush.ScaleMinClamp, start + pixels * 0.005f * ScaleSensitivity);

    public static float DraggedRotation(float start, float pixels) => start + pixels * RotateSensitivity * 0.5f;

    /// <summary>
    /// Escape cancels what is open, Backspace deletes it. False if nothing is open, and for a click on the way back: who
    /// leaves like that keeps what he has placed.
    /// </summary>
    public bool HandleBack()
    {
        if (!PendingPlacement || _devices.WasReleased(PointerButton.Primary))
            return false;

        if (_devices.WasPressed(Key.Backspace))
            DeleteSelectedLayer();
        else
            CancelPlacement();
        return true;
    }

    /// <summary>Enter confirms what is open. False if nothing is.</summary>
    public bool HandleEnter()
    {
        if (!PendingPlacement || !HearsPlayer)
            return false;

        ConfirmWithEconomy();
        return true;
    }

    protected override void OnFrame()
    {
        if (!HearsPlayer)
        {
            _mouseDownPos = null;
            LetGo();
            return;
        }

        WatchTaps();
        Shape();
        if (IsTyping)
            return;

        if (_devices.WasPressed(Key.Delete))
            DeleteSelectedLayer();
        if (_devices.WasPressed(Key.Z))
        {
            if (_devices.IsDown(Key.LeftShift))
                layers.Redo();
            else
                layers.Undo();
        }

        var stretch = new Vector2(_devices.Axis(Key.A, Key.D), _devices.Axis(Key.S, Key.W)) * Time.RealDelta;
        if (stretch != default)
            Stretch(stretch);
    }

    protected override void OnDisabled() => LetGo();

    /// <summary>With Shift or Control, a drag on free ground doesn't turn the car.</summary>
    private void Shape()
    {
        if (_devices.WasPressed(PointerButton.Primary) && !_devices.PressIsOnInterface && DragMode != LiveryEditMode.Move)
            _viewHeld ??= Menus.UIManager.Instance.ViewLocked.Take();
        if (!_devices.IsDown(PointerButton.Primary))
            LetGo();
        // Before the next layer is placed, a drag upwards counts as well, and every drag counts twice: a rough size is enough then.
        var move = _devices.PointerMove;
        float pixels = PendingPlacement ? move.X : 2 * (move.X - move.Y);
        if (!IsShaping || pixels == 0)
            return;

        if (DragMode == LiveryEditMode.Rotate)
            SetBrushRotation(DraggedRotation(Brush.BrushRotation, pixels));
        else
            SetBrushScale(DraggedScale(Brush.BrushScale, pixels), -1, -1);
    }

    private void LetGo()
    {
        _viewHeld?.Dispose();
        _viewHeld = null;
    }

    private void WatchTaps()
    {
        if (_devices.WasPressed(PointerButton.Primary))
            _mouseDownPos = _devices.PressIsOnInterface || DragMode != LiveryEditMode.Move ? null : _devices.Pointer;
        if (!_devices.WasReleased(PointerButton.Primary) || _mouseDownPos is not { } start)
            return;

        _mouseDownPos = null;
        if (Vector2.Distance(start, _devices.Pointer) < CLICK_DRAG_THRESHOLD)
            Tap(_devices.Pointer);
    }
}
