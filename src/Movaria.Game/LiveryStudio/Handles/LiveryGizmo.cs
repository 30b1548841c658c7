using Movaria.Cars.Body;
using Movaria.Game.LiveryStudio.Editing;
using SkiaSharp;

namespace Movaria.Game.LiveryStudio.Handles;

/// <summary>Follows the selection on the car, and turns drags of its handles into moving, turning and scaling.</summary>
internal sealed class LiveryGizmo : Element
{
    private const float FromAnchor = 44,
        LeastStart = 5,
        SnapDegrees = 3,
        SnapProportion = 0.12f;

    private readonly LiveryCreator _creator;
    private readonly SelectionOutline _outline;
    private readonly SelectionFrame _frame;
    private readonly GizmoDragHandler _rotate,
        _scale;

    private DragMode _dragMode;
    private LiveryEditMode _frameMode;
    private IDisposable? _viewHeld;
    private Vector3 _held;
    private LiveryView _heldSide;
    private Vector2 _start,
        _centre,
        _startShares,
        _startSheer;
    private (Vector2 Right, Vector2 Up) _axes;
    private float _startRotation,
        _startScale,
        _startAngle;

    public LiveryGizmo(LiveryCreator creator)
    {
        _creator = creator;
        _outline = new SelectionOutline(creator.Surface);
        _frame = new SelectionFrame(this, creator, _outline.Points.Length);
        _rotate = new GizmoDragHandler(this, DragMode.Rotate, Symbol.RotateRight) { Name = "RotateHandle", Solid = true };
        _scale = new GizmoDragHandler(this, DragMode.Scale, Symbol.ArrowExpand) { Name = "ScaleHandle", Solid = true };
        this.Size(0, 0).Pin(Anchor.TopLeft);
        Add(_frame.Pin(Anchor.TopLeft));
        Add(_rotate.Size(2 * GizmoDragHandler.Radius, 2 * GizmoDragHandler.Radius).Pin(Anchor.TopLeft));
        Add(_scale.Size(2 * GizmoDragHandler.Radius, 2 * GizmoDragHandler.Radius).Pin(Anchor.TopLeft));
        Visible = false;
    }

    /// <summary>The player wants from the frame to the buttons.</summary>
    public event Action? ToolsWanted;

    /// <summary>The part of the screen in which the handles stay.</summary>
    public SKRect Room { get; set; }

    public void TakeFocus() => Root?.Focus.Give(_frame);

    public void AskForTools() => ToolsWanted?.Invoke();

    /// <summary>In each frame, when the camera stands.</summary>
    public void Follow()
    {
        Visible = _creator.PendingPlacement && Root is not null && _outline.Follow(_creator);
        if (!Visible)
            return;

        _frame.Follow(_outline, Root!.Scale);
        _rotate.Visible = _scale.Visible = !_outline.IsHidden;
        var corners = _outline.Corners;
        var centre = InUnits(_outline.Centre);
        _scale.MoveTo(Beside(centre, InUnits(corners[2])));
        var top = InUnits((corners[0] + corners[1]) / 2);
        _rotate.MoveTo(Beside(centre, top + Direction(centre, top) * 30));
    }

    /// <summary>Whether a press there takes hold of the selection. With Shift or Control that can be anywhere.</summary>
    public bool IsOnSelection(SKPoint place) =>
        _creator.PendingPlacement
        && (
            _creator.DragMode != LiveryEditMode.Move
            || _creator.Surface.TryHit(InPixels(place), out var point) && _creator.IsSelectedAt(point.OnSheet)
        );

    /// <summary>Moves the selection across the screen by so many units.</summary>
    public void Push(Vector2 by)
    {
        var anchor = _creator.SelectionAnchor;
        var place = _creator.SelectionPlace!.Value;
        if (!_creator.Surface.TryFollow(_outline.Centre + by * Root!.Scale, ref place, _creator.Surface.SideOf(anchor), out var onSheet))
            return;

        _creator.BeginMove(anchor);
        _creator.MoveTo(onSheet);
    }

    public void OnHandleDragBegin(DragMode mode, SKPoint at)
    {
        var brush = _creator.Brush;
        (_dragMode, _frameMode, _start, _centre) = (mode, _creator.DragMode, InPixels(at), _outline.Centre);
        (_startRotation, _startScale, _startSheer) = (brush.BrushRotation, brush.BrushScale, new(brush.BrushSheerX, brush.BrushSheerY));
        _startAngle = AngleOf(_start);
        var corners = _outline.Corners;
        _axes = ((corners[1] - corners[0]) / 2, (corners[0] - corners[3]) / 2);
        _startShares = SharesOf(_start);
        _viewHeld ??= Menus.UIManager.Instance.ViewLocked.Take();
        if (mode == DragMode.Move && _creator.Surface.TryHit(_start, out var point))
        {
            (_held, _heldSide) = (point.Place, _creator.Surface.SideOf(point.OnSheet));
            _creator.BeginMove(point.OnSheet);
        }
    }

    public void OnHandleDrag(SKPoint to)
    {
        var pixel = InPixels(to);
        if (_dragMode == DragMode.None || _dragMode == DragMode.Move && Vector2.Distance(_start, pixel) < LiveryCreator.CLICK_DRAG_THRESHOLD)
            return;

        switch (_dragMode, _frameMode)
        {
            case (DragMode.Rotate, _):
                _creator.SetBrushRotation(Snapped(_startRotation + AngleOf(pixel) - _startAngle));
                break;
            case (DragMode.Scale, _):
                Scale(SharesOf(pixel));
                break;
            case (_, LiveryEditMode.Scale):
                _creator.SetBrushScale(LiveryCreator.DraggedScale(_startScale, pixel.X - _start.X), -1, -1);
                break;
            case (_, LiveryEditMode.Rotate):
                _creator.SetBrushRotation(LiveryCreator.DraggedRotation(_startRotation, pixel.X - _start.X));
                break;
            default:
                if (_creator.Surface.TryFollow(pixel, ref _held, _heldSide, out var onSheet))
                {
                    _heldSide = _creator.Surface.SideOf(onSheet);
                    _creator.MoveTo(onSheet);
                }

                break;
        }
    }

    /// <param name="at">Null if the drag was broken off.</param>
    public void OnHandleDragEnd(SKPoint? at)
    {
        var mode = _dragMode;
        _dragMode = DragMode.None;
        _viewHeld?.Dispose();
        _viewHeld = null;
        if (mode == DragMode.Move && at is { } place && Vector2.Distance(_start, InPixels(place)) < LiveryCreator.CLICK_DRAG_THRESHOLD)
            _creator.Tap(InPixels(place));
    }

    protected override void OnDetached() => OnHandleDragEnd(null);

    /// <summary>The selection's proportions hold while the pointer keeps roughly to them.</summary>
    private void Scale(Vector2 shares)
    {
        var factor = new Vector2(FactorOf(shares.X, _startShares.X, _axes.Right), FactorOf(shares.Y, _startShares.Y, _axes.Up));
        if (_creator.HasGroup)
        {
            _creator.SetBrushScale(MathF.Max(0.01f, (factor.X + factor.Y) / 2 * _startScale), -1, -1);
            return;
        }

        if (MathF.Abs(factor.X / factor.Y - 1) < SnapProportion)
            factor = new(MathF.Sqrt(factor.X * factor.Y));
        _creator.SetBrushScale(-1, _startSheer.X * factor.X, _startSheer.Y * factor.Y);
    }

    // A handle that began right beside the anchor can't tell how far it has come.
    private static float FactorOf(float now, float start, Vector2 axis) =>
        MathF.Abs(start) * axis.Length() > LeastStart ? Math.Clamp(now / start, 0.05f, 10) : 1;

    /// <summary>A place as shares of the selection's half width and half height, from its anchor.</summary>
    private Vector2 SharesOf(Vector2 pixel)
    {
        var way = pixel - _centre;
        float area = _axes.Right.X * _axes.Up.Y - _axes.Right.Y * _axes.Up.X;
        return MathF.Abs(area) < 0.01f
            ? default
            : new Vector2(way.X * _axes.Up.Y - way.Y * _axes.Up.X, _axes.Right.X * way.Y - _axes.Right.Y * way.X) / area;
    }

    private static float Snapped(float degrees)
    {
        float straight = MathF.Round(degrees / 45) * 45;
        return MathF.Abs(degrees - straight) < SnapDegrees ? straight : degrees;
    }

    // Against the clock, while rows count downwards.
    private float AngleOf(Vector2 pixel) => float.RadiansToDegrees(MathF.Atan2(_centre.Y - pixel.Y, pixel.X - _centre.X));

    /// <summary>Not so near that it covers what is being worked on, and never out of sight.</summary>
    private Vector2 Beside(Vector2 centre, Vector2 wanted)
    {
        if (Vector2.Distance(centre, wanted) < FromAnchor)
            wanted = centre + Direction(centre, wanted) * FromAnchor;
        return Vector2.Clamp(wanted, new(Room.Left, Room.Top), new(Room.Right, Room.Bottom));
    }

    private static Vector2 Direction(Vector2 from, Vector2 to) => from == to ? -Vector2.UnitY : Vector2.Normalize(to - from);

    private Vector2 InUnits(Vector2 pixel) => pixel / Root!.Scale;

    private Vector2 InPixels(SKPoint place) => new Vector2(place.X, place.Y) * Root!.Scale;
}
