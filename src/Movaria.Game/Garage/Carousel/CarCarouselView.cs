/*
 * Lays out a row of cars around _position, a place counted in cells. SetCars builds the cells and
 * must come before SelectCar, which marks the chosen one and moves the row to it. A change of
 * _position runs Place, which shifts, scales and hides the cells and asks for the icons of visible
 * ones. Arrows and the wheel call the given actions, while a drag ends in a cell's Choose; none of
 * them marks a car here.
 */
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using SkiaSharp;

namespace Movaria.Game.Garage.Carousel;

/// <summary>The listed cars in a row, the browsed one in the middle. Cells, arrows, wheel and drag ask for another.</summary>
public sealed class CarCarouselView : Element
{
    private const float CellInterval = CarCarouselCell.CellWidth + 8,
        EdgeFade = 70,
        // The scale of a cell at the edge.
        MinScale = 0.3f,
        ScalePower = 2.5f,
        // The mean scale of the cells between the edges, which follows from the curve.
        MeanScale = 0.62f;

    /// <summary>With fewer the row would show its seam.</summary>
    private const int LeastCellsToLoop = 14;

    private readonly Strings _strings;
    private readonly Action<int> _step;
    private readonly Strip _strip = new() { ClipsChildren = true };
    private readonly AnimatedValue _position;
    private CarCarouselCell[] _cells = [];
    private float? _dragFrom;

    public CarCarouselView(Strings strings, Action previousCar, Action nextCar)
    {
        (_strings, Solid) = (strings, true);
        _step = by => (by < 0 ? previousCar : nextCar)();
        _position = new AnimatedValue(this, 0, _ => Place());
        Add(_strip.Gap(left: Space.Page + 44, right: Space.Page + 44));
        Add(new Arrow(Symbol.ChevronLeft).Named("PreviousCar").OnClick(previousCar).Pin(Anchor.Left, left: Space.Page - 4));
        Add(new Arrow(Symbol.ChevronRight).Named("NextCar").OnClick(nextCar).Pin(Anchor.Right, right: Space.Page - 4));
    }

    public override bool Focusable => true;

    private bool Loops => _cells.Length >= LeastCellsToLoop;

    public void SetCars(IReadOnlyList<GarageCarEntry> entries, string activeEntryId)
    {
        var categories = entries.Select(entry => CarsManager.Instance.GetCarCategory(entry.baseCarId)).ToList();
        // Index 0 is compared with the last car, as in a closed ring, so a list of one category
        // names it nowhere.
        bool OpensCategory(int index) => categories[index] != categories[(index + categories.Count - 1) % categories.Count];
        _cells = [.. entries.Select((entry, index) => new CarCarouselCell(_strings, entry, OpensCategory(index)).Pin(Anchor.Center))];
        _strip.Clear();
        _strip.Holding(_cells);
        _position.Jump(IndexOf(activeEntryId) + 0.5f);
    }

    public void SelectCar(string entryId)
    {
        foreach (var cell in _cells)
            cell.IsChosen = cell.EntryId == entryId;
        // A looping row goes the shorter way round and may run past its ends: with 20 cells, the
        // way from 19 to car 0 leads on to 20.
        _position.To(_position.Target + Nearest(IndexOf(entryId) - _position.Target), Tempo.Panel);
    }

    protected override void OnFocus(bool focused) => Invalidate();

    protected override void PaintOver(Painter painter)
    {
        if (Root?.Focus is { RingVisible: true } focus && focus.Current == this)
            painter.Outline(
                SKRect.Create((Bounds.Width - CarCarouselCell.CellWidth) / 2 - 5, -2, CarCarouselCell.CellWidth + 10, Bounds.Height + 4),
                Palette.Signal,
                2,
                Corner.Medium + 5
            );
    }

    protected override void ArrangeContent(SKRect inner)
    {
        base.ArrangeContent(inner);
        // The strip has its new width only now, and Place works with it.
        Place();
    }

    protected override void OnWheel(ref PointerEvent e)
    {
        e.Handled = true;
        _step(e.Wheel.X + e.Wheel.Y > 0 ? -1 : 1);
    }

    protected override bool ClaimsDrag(SKPoint start, SKPoint now) => MathF.Abs(now.X - start.X) > 12;

    /// <summary>
    /// Keeps the grabbed point under the pointer. With an interval of 212, a press at x 500 on
    /// position 2 stores 924, and moving to 394 gives (924 - 394) / 212 = 2.5.
    /// </summary>
    protected override void OnPointerDown(ref PointerEvent e) => (e.Handled, _dragFrom) = (true, e.Position.X + _position.Value * CellInterval);

    protected override void OnPointerMove(ref PointerEvent e)
    {
        // The limits of a row that doesn't loop still round to an existing index on release: of 5
        // cells, 4.4 becomes 4.
        if (_dragFrom is { } from)
            _position.Jump(
                Loops ? (from - e.Position.X) / CellInterval : Math.Clamp((from - e.Position.X) / CellInterval, -0.4f, _cells.Length - 0.6f)
            );
    }

    protected override void OnPointerUp(ref PointerEvent e) => OnPointerCancel();

    protected override void OnPointerCancel()
    {
        _dragFrom = null;
        float rest = MathF.Round(_position.Value);
        _position.To(rest, Tempo.Panel);
        // The position may be negative or beyond the last cell. The remainder keeps the sign in
        // C#, so Length is added: of 20 cells, -1 becomes 19.
        _cells[((int)rest % _cells.Length + _cells.Length) % _cells.Length].Choose();
    }

    private int IndexOf(string entryId) => Array.FindIndex(_cells, cell => cell.EntryId == entryId);

    /// <summary>
    /// Of 20 cells in a loop, one 19 ahead is 1 behind: 19 - 20 * 1 = -1.
    /// </summary>
    private float Nearest(float cells) => Loops ? cells - _cells.Length * MathF.Round(cells / _cells.Length) : cells;

    private void Place()
    {
        for (int i = 0; i < _cells.Length; i++)
        {
            float away = Nearest(i - _position.Value),
                scale = CalculateScale(away),
                shift = (MathF.Abs(away) - CalculateTotalOffset(away)) * CellInterval;
            _cells[i].ShiftX = MathF.CopySign(shift, away);
            _cells[i].Zoom = scale;
            _cells[i].Visible = shift < (_strip.Bounds.Width + scale * CellInterval) / 2;
            if (_cells[i].Visible && Root is not null)
                _cells[i].AskForIcon();
        }
    }

    /// <param name="away">Cells from the middle.</param>
    private float CalculateScale(float away)
    {
        // The scale falls to MinScale at half this distance. A strip 1060 wide gives 1060 / 212 /
        // 0.62 = 8.06, so a cell 2 away has a scale of about 0.6 and one 4.03 away 0.3.
        float across = _strip.Bounds.Width / CellInterval / MeanScale;
        float bend = across > 0 ? MathF.Cos(MathF.PI * MathF.Min(0.5f, MathF.Abs(away) / across)) : 1;
        // The cosine of a rounded half pi can fall just below 0, and raising that to 2.5 would
        // give NaN.
        return float.Lerp(MinScale, 1, MathF.Pow(MathF.Max(0, bend), ScalePower));
    }

    /// <summary>How many cells it moves to the middle, so that the shrunken ones before it leave no gaps.</summary>
    private float CalculateTotalOffset(float away)
    {
        // The cell's own shrinking counts half, as its place is that of its middle; that of the
        // cells before it counts in full. At 2 cells, with scales of 0.6 and 0.88, the sum is 0.2
        // + 0.12 = 0.32.
        float offset = (1 - CalculateScale(away)) / 2;
        for (float before = MathF.Abs(away) - 1; before > 0; before--)
            offset += 1 - CalculateScale(before);
        return offset;
    }

    private sealed class Strip : Element
    {
        /// <summary>
        /// The mask begun here is ended in PaintOver, which fades the row out at both edges.
        /// </summary>
        protected override void Paint(Painter painter) => painter.BeginMask(LocalBounds);

        protected override void PaintOver(Painter painter) => painter.EndMask(LocalBounds, true, EdgeFade, EdgeFade);
    }

    private sealed class Arrow(Symbol symbol) : Button("", ButtonKind.Quiet, symbol)
    {
        public override bool Focusable => false;
    }
}
