using Movaria.Game.Driving.Controls;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.Hud.Instruments;

namespace Movaria.Game.Hud;

/// <summary>
/// What stands where while driving. The road owns the middle; with wheel and pedals on the screen, map and
/// instruments move up to leave them the lower corners.
/// </summary>
internal sealed class HudLayout : Element
{
    // On very wide windows the corners would be out of sight, so the HUD keeps to the middle.
    private const float Widest = 1560;

    private const float Edge = Space.L,
        DialSize = Speedometer.Diameter + 2 * ResourceMeter.Reach;

    private readonly HudPlaces _places;
    private readonly Column _topLeft,
        _topRight,
        _bottomLeft = new Column(Space.S).Packs(Align.Start);
    private bool _hasOnScreenControls;

    public HudLayout(HudPlaces places)
    {
        _places = places;
        Name = "Hud";
        _topLeft = new Column(Space.S) { places.LessonHint, UpperMap }.Packs(Align.Start);
        _topRight = new Column(Space.S) { places.Mistakes, Toasts }.Packs(Align.End);
        Instruments.Add(Dial.Pin(Anchor.BottomRight));
        Instruments.Add(SpeedLimit);
        Lower.Holding(
            VehicleHolder.Holding(Controls, Stalk, Instruments, Gears.Pin(Anchor.BottomRight)),
            _bottomLeft.Pin(Anchor.BottomLeft, left: Edge, bottom: Edge),
            Bottom,
            OnFoot
        );
        Upper.Holding(
            _topLeft.Pin(Anchor.TopLeft, left: Edge, top: Edge),
            _topRight.Pin(Anchor.TopRight, right: Edge, top: Edge),
            Corner.Pin(Anchor.TopRight, right: Edge, top: Edge)
        );
    }

    /// <summary>Map and parking sensors, while the lower corner belongs to the controls on the screen.</summary>
    public Row UpperMap { get; } = new Row(Space.S).Packs(Align.Start);

    /// <summary>What hangs from the upper edge: messages, hints and the game's own buttons.</summary>
    public Element Upper { get; } = new() { MaxWidth = Widest };

    /// <summary>What stands on the lower edge: instruments, map, and all that drives.</summary>
    public Element Lower { get; } = new() { MaxWidth = Widest };

    /// <summary>All that makes sense only at the wheel.</summary>
    public Element VehicleHolder { get; } = new();

    /// <summary>What takes its place for a player out of the car.</summary>
    public Element OnFoot { get; } = new() { Visible = false };

    public Element Controls { get; } = new();

    /// <summary>Indicators and horn, beside the wheel or above the arrows on the screen.</summary>
    public Row Stalk { get; } = new();

    public Element Instruments { get; } = new Element().Size(DialSize + 48, DialSize);

    /// <summary>The speedometer in its middle, and what clings to it.</summary>
    public Element Dial { get; } = new Element().Size(DialSize, DialSize);

    /// <summary>The limit of this road, beside the dial.</summary>
    public Element SpeedLimit { get; } =
        new Element { Visible = false }
            .Named("SpeedLimit")
            .Size(60, 60);

    public Element Gears { get; } = new();

    public Column Toasts { get; } = new Column(Space.S).Packs(Align.End);

    /// <summary>The buttons that belong to the game rather than to the car.</summary>
    public Row Corner { get; } = new(Space.Xs);

    /// <summary>Hints, and under them the car's buttons.</summary>
    public Column Bottom { get; } = new Column(Space.S).Packs(Align.Center);

    /// <summary>From the driver's seat the car's own instruments and map are used, and the HUD's make way for them.</summary>
    public bool IsInCockpit
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            PlaceMinimap();
        }
    }

    /// <summary>What stands next to the rows of buttons takes their place while they are away.</summary>
    public void MakeRoomForButtons(bool areShown, Motion how)
    {
        const float Row = HudButton.RowHeight + Space.S,
            Tooltip = 44;
        // The tooltips of the upper row hang below it.
        _topRight.SlideTo(0, areShown ? Row + Tooltip : 0, how);
        Bottom.SlideTo(0, areShown ? 0 : Row, how);
    }

    public void Arrange(bool hasOnScreenControls, ControlScheme scheme)
    {
        bool hasClutchPedal = scheme.Clutch is not null;
        Controls.Visible = Stalk.Visible = hasOnScreenControls;
        _hasOnScreenControls = hasOnScreenControls;
        PlaceMinimap();
        Instruments.Zoom = hasOnScreenControls ? 0.8f : 1;
        if (hasOnScreenControls)
        {
            // The map may reach down to the wheel, so the stalk stands beside it; the lower arrows leave room above them.
            if (scheme.SteeringWheel is { } wheel)
                Stalk.Pin(Anchor.BottomLeft, left: wheel.Width + Edge + Space.L, bottom: wheel.Height - Space.L);
            else
                Stalk.Pin(Anchor.BottomLeft, left: 46, bottom: Edge + (scheme.LeftArrow?.Height ?? 0) + Space.S);
            Instruments.Pin(Anchor.BottomRight, right: -10, bottom: 170);
            Gears.Pin(Anchor.BottomRight, right: hasClutchPedal ? 270 : 200, bottom: Edge);
            Bottom.Pin(Anchor.Bottom, right: hasClutchPedal ? 140 : 30, bottom: Edge);
        }
        else
        {
            Instruments.Pin(Anchor.BottomRight, right: Space.S);
            Gears.Pin(Anchor.BottomRight, right: Edge, bottom: DialSize + Edge);
            Bottom.Pin(Anchor.Bottom, bottom: Edge);
        }
    }

    private void PlaceMinimap()
    {
        if (_hasOnScreenControls || IsInCockpit)
            UpperMap.Holding(_places.Minimap, _places.Sensors);
        else
            _bottomLeft.Holding(_places.Sensors, _places.Minimap);
    }
}
