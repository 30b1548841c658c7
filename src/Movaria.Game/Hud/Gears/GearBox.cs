using Movaria.Game.Driving.Controls;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Buttons;
using SkiaSharp;

namespace Movaria.Game.Hud.Gears;

/// <summary>The automatic's selector on the screen: P, R and D below each other, M beside D, and + and − above M.</summary>
public sealed class GearBox : HeldControl
{
    private const float Pitch = 40,
        Left = 26,
        Top = 26;

    private readonly GearSelector _selector;
    private readonly AnimatedValue _knobX,
        _knobY;
    private readonly Element _manualButtons;
    private bool _isCarMoving;

    internal GearBox(GearSelector selector)
    {
        (_selector, Name, Width, Height) = (selector, "GearBox", 2 * Left + Pitch, 2 * Top + 2 * Pitch);
        _knobX = new AnimatedValue(this, this[GearType.Drive].Place.X);
        _knobY = new AnimatedValue(this, this[GearType.Drive].Place.Y);
        _manualButtons = new Column(Space.Xs)
        {
            new HudButton(DrivingAction.ShiftUp, Symbol.Plus).Size(34, 36),
            new HudButton(DrivingAction.ShiftDown, Symbol.Minus).Size(34, 36),
        };
        Add(_manualButtons.Pin(Anchor.TopRight, top: 8, right: 8));
        _manualButtons.Visible = false;
        selector.Moved += MoveKnob;
    }

    /// <summary>In the order of <see cref="GearType"/>.</summary>
    public IReadOnlyList<GearBoxElement> Slots { get; } =
    [
        new(GearType.Reverse, "R", new SKPoint(Left, Top + Pitch)),
        new(GearType.Parking, "P", new SKPoint(Left, Top)),
        new(GearType.Drive, "D", new SKPoint(Left, Top + 2 * Pitch)),
        new(GearType.Manual, "M", new SKPoint(Left + Pitch, Top + 2 * Pitch)),
    ];

    public GearBoxElement this[GearType type] => Slots[(int)type];

    internal void ShowReach(bool isCarMoving)
    {
        // While the knob is being dragged, the buttons would appear under the finger.
        _manualButtons.Visible = _selector.Slot == GearType.Manual && !IsHeld;
        if (_isCarMoving == isCarMoving)
            return;
        _isCarMoving = isCarMoving;
        Invalidate();
    }

    protected override void OnDragged(SKPoint local)
    {
        for (int i = 0; i < Slots.Count; i++)
        {
            var offset = local - Slots[i].Place;
            if (MathF.Abs(offset.X) < Pitch / 2 && MathF.Abs(offset.Y) < Pitch / 2)
                _selector.Drag(Slots[i].Type);
        }
    }

    protected override void OnReleased() => _selector.EndDrag();

    protected override void Paint(Painter painter)
    {
        painter.Fill(LocalBounds, Rubber, Corner.Large);
        painter.Outline(LocalBounds, Palette.Hairline, 1, Corner.Large);
        painter.Line(Left, Top, Left, Top + 2 * Pitch, Palette.Ink, 30, round: true);
        painter.Line(Left, Top + 2 * Pitch, Left + Pitch, Top + 2 * Pitch, Palette.Ink, 30, round: true);

        var current = this[_selector.Slot];
        var knob = new SKPoint(_knobX.Value, _knobY.Value);
        for (int i = 0; i < Slots.Count; i++)
        {
            bool canReach = GearSelector.Accepts(current.Type, Slots[i].Type, _isCarMoving);
            painter.TextAt(Slots[i].Text, TypeScale.Subheading, Slots[i].Place, canReach ? Palette.Paper : Palette.Fog.WithAlpha(140));
            var way = Slots[i].Place - current.Place;
            if (canReach && way.Length <= Pitch)
                PaintArrow(painter, knob, new SKPoint(way.X / Pitch, way.Y / Pitch));
        }

        painter.Circle(knob, 17, Palette.Signal);
        painter.TextAt(current.Text, TypeScale.Subheading, knob, Palette.Ink);
    }

    private void MoveKnob()
    {
        var place = this[_selector.Slot].Place;
        _knobX.To(place.X, Tempo.Quick);
        _knobY.To(place.Y, Tempo.Quick);
        Invalidate();
    }

    /// <summary>Beside the knob, to show that it can be moved there.</summary>
    private static void PaintArrow(Painter painter, SKPoint knob, SKPoint way)
    {
        const float tip = 25,
            foot = 21,
            side = 5;
        var end = new SKPoint(knob.X + way.X * tip, knob.Y + way.Y * tip);
        foreach (float wing in (ReadOnlySpan<float>)[-side, side])
            painter.Line(knob.X + way.X * foot - way.Y * wing, knob.Y + way.Y * foot + way.X * wing, end.X, end.Y, Palette.Signal, 2, round: true);
    }
}
