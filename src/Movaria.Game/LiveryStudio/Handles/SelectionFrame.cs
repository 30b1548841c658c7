using Movaria.Game.LiveryStudio.Editing;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Handles;

/// <summary>
/// Draws the frame around the selection and is the selection's own handle: a drag inside moves it. With the focus,
/// arrow keys move it, too.
/// </summary>
internal sealed class SelectionFrame : Element
{
    private const float Room = 12,
        SizeStep = 64,
        KeyStep = 8;

    private readonly LiveryGizmo _gizmo;
    private readonly LiveryCreator _creator;
    private readonly SKPoint[] _points,
        _shown;
    private readonly Clock _time = GameHost.Current.Get<Clock>();
    private double _lastStep;
    private int _steps;
    private bool _isHidden;

    public SelectionFrame(LiveryGizmo gizmo, LiveryCreator creator, int points)
    {
        (_gizmo, _creator, Name, Solid) = (gizmo, creator, "SelectionFrame", true);
        (_points, _shown) = (new SKPoint[points], new SKPoint[points]);
        this.Size(SizeStep, SizeStep);
    }

    public override bool Focusable => true;

    public override bool KeepsPointer => true;

    /// <summary>In the coordinates of the layer.</summary>
    public void Follow(SelectionOutline outline, float scale)
    {
        var box = outline.Bounds;
        float left = MathF.Floor(box.Left / scale) - Room,
            top = MathF.Floor(box.Top / scale) - Room;
        for (int i = 0; i < _points.Length; i++)
            _points[i] = new SKPoint(MathF.Round(outline.Points[i].X / scale - left, 1), MathF.Round(outline.Points[i].Y / scale - top, 1));
        // In steps, since a new size is laid out again.
        this.Size(InSteps(box.Width / scale), InSteps(box.Height / scale));
        (ShiftX, ShiftY) = (left, top);
        if (_isHidden == outline.IsHidden && _points.AsSpan().SequenceEqual(_shown))
            return;

        _isHidden = outline.IsHidden;
        _points.CopyTo(_shown, 0);
        Invalidate();
    }

    protected override bool Hits(SKPoint local) => _gizmo.IsOnSelection(ToLayer(SKRect.Create(local.X, local.Y, 0, 0)).Location);

    protected override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;

        e.Handled = true;
        _gizmo.OnHandleDragBegin(DragMode.Move, e.Position);
    }

    protected override void OnPointerMove(ref PointerEvent e) => _gizmo.OnHandleDrag(e.Position);

    protected override void OnPointerUp(ref PointerEvent e) => _gizmo.OnHandleDragEnd(e.Position);

    protected override void OnPointerCancel() => _gizmo.OnHandleDragEnd(null);

    protected override void OnFocus(bool focused) => Invalidate();

    protected override void OnKey(ref KeyEvent e)
    {
        float step = e.Shift ? KeyStep * 4 : KeyStep * Haste();
        e.Handled = true;
        switch (e.Key)
        {
            case UiKey.Left:
                _gizmo.Push(new(-step, 0));
                break;
            case UiKey.Right:
                _gizmo.Push(new(step, 0));
                break;
            case UiKey.Up:
                _gizmo.Push(new(0, -step));
                break;
            case UiKey.Down:
                _gizmo.Push(new(0, step));
                break;
            case UiKey.Accept:
                _creator.ConfirmWithEconomy();
                break;
            case UiKey.Backspace:
                _creator.DeleteSelectedLayer();
                break;
            case UiKey.Space or UiKey.Next:
                _gizmo.AskForTools();
                break;
            default:
                e.Handled = false;
                break;
        }
    }

    /// <summary>A held key moves faster and faster.</summary>
    private float Haste()
    {
        double now = _time.RealNow;
        _steps = now - _lastStep < 0.2 ? Math.Min(_steps + 1, 20) : 0;
        _lastStep = now;
        return 1 + _steps * 0.2f;
    }

    protected override void Paint(Painter painter)
    {
        var color = _isHidden ? Palette.Paper.WithAlpha(90) : Palette.Signal;
        int edge = _shown.Length / 4;
        for (int i = 0; i < _shown.Length; i++)
        {
            var (from, to) = (_shown[i], _shown[(i + 1) % _shown.Length]);
            painter.Line(from.X, from.Y, to.X, to.Y, Palette.Ink.WithAlpha(110), 3);
            painter.Line(from.X, from.Y, to.X, to.Y, color.WithAlpha((byte)(color.Alpha * 0.7f)), 1.4f);
        }

        for (int corner = 0; corner < 4; corner++)
        {
            painter.Circle(_shown[corner * edge], 5, Palette.Ink.WithAlpha(160));
            painter.Circle(_shown[corner * edge], 3.5f, color);
        }

        if (Root?.Focus is { RingVisible: true } focus && focus.Current == this)
            painter.Outline(LocalBounds, Palette.Signal.WithAlpha(90), 1, Corner.Medium);
    }

    private static float InSteps(float size) => MathF.Ceiling((size + 2 * Room) / SizeStep) * SizeStep;
}
