/*
 * Collects each frame's input and adds it to the deltas in CameraData, from which the camera
 * extensions take their turning, panning and zooming. OnFrame first settles whether the press
 * began in a margin, then reads the finger gestures, and only then asks whether the cameras may be
 * moved at all. Mouse and fingers share one path for turning, while panning and zooming exclude
 * each other through CanPan. The description for the log and the debug outline change nothing in
 * this.
 */
using System.Runtime.CompilerServices;
using Movaria.Engine.Window;
using Movaria.Game.Cameras.Rig;
using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using SkiaSharp;

namespace Movaria.Game.Cameras.Turning;

/// <summary>Turns what mouse, fingers and the right stick do on free ground into wishes to the cameras.</summary>
public sealed class UICameraInputs : Component
{
    /// <summary>Degrees for a drag across the window, and for a second of the stick.</summary>
    private const float RotationSpeed = 180;
    private const float PinchPerNotch = -0.05f,
        PAN_SPEED = -0.002f;

    [Inject]
    private CameraData _data;

    [Inject]
    private Devices _devices;

    [Inject]
    private InputSystem _input;

    [Inject]
    private DrivingKeys _keys;

    [Inject]
    private Display _display;

    [Inject]
    private UiRoot _root;
    private readonly FingerGestures _fingers = new();
    /// <summary>
    /// Decided when the press begins and kept until the next one, so a drag from a margin into the
    /// middle still doesn't turn the view.
    /// </summary>
    private bool _beganInMargin;

    /// <summary>Whoever presses here doesn't turn the view.</summary>
    public Padding InputPadding { get; init; }

    /// <summary>Outlines what the margins leave, for whoever tries them out.</summary>
    public bool ShowDebugGUI { get; init; }

    /// <summary>Seconds since the player has last held or turned the view.</summary>
    public float IdleTime { get; private set; }

    /// <summary>All that decides whether a touch there may turn the view, for the log.</summary>
    /// <param name="screenPosition">In pixels.</param>
    public string DescribeTouchGateState(Vector2 screenPosition)
    {
        var viewport = screenPosition / new Vector2(_display.Size.Width, _display.Size.Height);
        // Stricter than OnFrame, which tests the margins but not whether the place lies in the
        // window.
        bool isWithin = viewport == Vector2.Clamp(viewport, Vector2.Zero, Vector2.One) && WithinAllowedTouchArea(screenPosition);
        var blocker = _root.HitTest(_root.FromPixels(screenPosition.X, screenPosition.Y), disabledToo: true);
        string first = blocker is null ? "<none>" : $"'{blocker.Name}'#id={RuntimeHelpers.GetHashCode(blocker)} module={blocker.GetType().Name}",
            gates = $"canRotate={_data.UICanRotate} takesInput={_root.TakesInput} keysSilent={_keys.IsSilent}",
            camera = World.Find<CameraBrain>()?.Live.Alive?.Object.Name ?? "<null>";
        return $"screen={screenPosition} viewport={viewport} withinAllowedArea={isWithin} uiBlocked={blocker is not null} "
            + $"raycastCount={(blocker is null ? 0 : 1)} firstBlocker={first} eventSystem=({gates}) camera={camera}";
    }

    protected override void OnCreated()
    {
        if (ShowDebugGUI)
            Object.Add(new Screen { Content = new AllowedArea(InputPadding).Named("TurningArea"), Depth = ScreenDepth.Effect });
    }

    protected override void OnFrame()
    {
        var touch = _input.TouchControls.Touch1;
        if (touch.Press.WasPressed)
            _beganInMargin = !WithinAllowedTouchArea(touch.Position);
        // Read even when the gates below are shut, so that the finger count stays current and a
        // held finger isn't taken for a new tap when they open. An empty list ends the gesture.
        var gesture = _fingers.Read(_beganInMargin ? [] : _devices.Fingers, Time.RealNow);
        IdleTime += Time.Delta;
        // IdleTime has already grown here: a blocked player counts as idle, even with a finger
        // down.
        if (!_data.UICanRotate || !_root.TakesInput || _keys.IsSilent)
            return;

        // Fingers have gestures of their own.
        var mouse = _devices.Fingers.Count == 0 && !_beganInMargin ? touch : default;
        // Panning and double clicks go by where the press landed on the interface, not by the
        // margins.
        bool isFree = !_devices.PressIsOnInterface,
            turns = mouse is { Press.IsPressed: true, IsOnInterface: false },
            pans = isFree && _devices.IsDown(PointerButton.Secondary);
        var window = new Vector2(_display.Size.Width, _display.Size.Height);
        // Drags become shares of the window, so the same gesture turns equally far at any
        // resolution: half the width gives 0.5 and thus 90 degrees. Finger drag and mouse movement
        // don't add up, since one of them is zero. The stick is a rate and needs the frame time,
        // which drags must not have.
        var turn = (gesture.Drag + (turns ? mouse.Delta : default)) / window + _keys.Look * Time.Delta;
        _data.RotationDelta += Upwards(turn) * RotationSpeed;
        // A finger that rests on the view without moving also keeps the time at 0.
        if (turns || turn != default || _fingers.IsHolding)
            IdleTime = 0;

        // While panning is allowed, wheel and pinch are dropped. Otherwise a Wheel.Y of 1 takes
        // 0.05 off the wished zoom.
        if (_data.CanPan)
            _data.PanDelta += Upwards(gesture.Pan + (pans ? _devices.PointerMove : default)) * PAN_SPEED;
        else
            _data.PinchDelta += gesture.Pinch + _devices.Wheel.Y * PinchPerNotch;

        bool isDoubleClick = isFree && _devices.WasPressed(PointerButton.Primary) && _devices.Clicks == 2;
        if (isDoubleClick || gesture.IsDoubleTap || _keys.WasPressed(DrivingAction.CenterView))
            _data.Recenter();
    }

    /// <summary>
    /// Without margins every place is allowed, even outside the window. With a Left of 0.1 and a
    /// window 1000 pixels wide, a press at x = 80 is refused.
    /// </summary>
    private bool WithinAllowedTouchArea(Vector2 screenPosition) =>
        InputPadding == default || InputPadding.Leaves(screenPosition, new(_display.Size.Width, _display.Size.Height));

    /// <summary>
    /// Screen coordinates grow downwards, pitch and pan upwards.
    /// </summary>
    private static Vector2 Upwards(Vector2 onScreen) => onScreen with { Y = -onScreen.Y };

    private sealed class AllowedArea(Padding padding) : Element
    {
        protected override void Paint(Painter painter)
        {
            // Uses the same Within as the touch test, so the outline can't differ from it. The
            // corners are pixels and have to be converted to the units of the interface before
            // painting.
            var (low, high) = padding.Within(new(Root!.PixelSize.Width, Root.PixelSize.Height));
            SKPoint corner = Root.FromPixels(low.X, low.Y),
                opposite = Root.FromPixels(high.X, high.Y);
            painter.Outline(new SKRect(corner.X, corner.Y, opposite.X, opposite.Y), Palette.Signal, 2);
        }
    }
}
