using SkiaSharp;

namespace Movaria.Interface.Controls;

public enum SwipeDirection
{
    Up,
    Down,
    Left,
    Right,
}

/// <summary>Notices when somebody swipes one way over what it holds. The controls inside keep their clicks.</summary>
public sealed class Swipeable : Element
{
    private const float ShortestDrag = 10;

    private readonly SwipeDirection _swipeDirection;
    private readonly float _minDistance;
    private SKPoint _start,
        _now;
    private bool _isHeld,
        _isDragged,
        _hasSwiped;

    public Swipeable(SwipeDirection swipeDirection, float minDistance = 40) =>
        (_swipeDirection, _minDistance, Solid) = (swipeDirection, minDistance, true);

    public event Action? BeginDrag;

    /// <summary>Once in each drag.</summary>
    public event Action? Swiped;

    public event Action? EndDrag;

    public bool HasSwipeReachedClimax => DistanceBetween(_start, _now) >= _minDistance;

    protected internal override bool ClaimsDrag(SKPoint start, SKPoint now) => DistanceBetween(start, now) > ShortestDrag;

    protected internal override void OnPointerDown(ref PointerEvent e)
    {
        if (e.Button != PointerButton.Primary)
            return;
        e.Handled = _isHeld = true;
        _start = _now = e.Position;
    }

    protected internal override void OnPointerMove(ref PointerEvent e)
    {
        if (!_isHeld)
            return;
        if (!_isDragged)
            BeginDrag?.Invoke();
        (_isDragged, _now) = (true, e.Position);
        if (_hasSwiped || !HasSwipeReachedClimax)
            return;
        _hasSwiped = true;
        Swiped?.Invoke();
    }

    protected internal override void OnPointerUp(ref PointerEvent e) => OnPointerCancel();

    protected internal override void OnPointerCancel()
    {
        if (_isDragged)
            EndDrag?.Invoke();
        _isHeld = _isDragged = _hasSwiped = false;
    }

    private float DistanceBetween(SKPoint start, SKPoint now) =>
        _swipeDirection switch
        {
            SwipeDirection.Up => start.Y - now.Y,
            SwipeDirection.Down => now.Y - start.Y,
            SwipeDirection.Left => start.X - now.X,
            _ => now.X - start.X,
        };
}
