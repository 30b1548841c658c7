using Movaria.Game.Hud.Controls;

namespace Movaria.Game.Hud;

/// <summary>
/// What stands where while driving. The road owns the middle; with wheel and pedals on the screen, map and
/// instruments move up to leave them the lower corners.
/// </summary>
internal sealed class HudLayout : Element
{
    private const float Edge = 28;

    private readonly HudPlaces _places;
    private readonly Column _topLeft,
        _bottomLeft = new();
    private bool _hasOnScreenControls;

    public HudLayout(HudPlaces places)
    {
        _places = places;
        Name = "Hud";
        // On very wide windows the corners would be out of sight, so the HUD keeps to the middle.
        MaxWidth = 1560;
        _topLeft = new Column(Space.S) { places.LessonHint }.Packs(Align.Start);
        Add(VehicleHolder.Holding(Controls, Stalk, Instruments, Gears.Pin(Anchor.BottomRight)));
        Add(_topLeft.Pin(Anchor.TopLeft, left: 32, top: Edge));
        Add(_bottomLeft.Pin(Anchor.BottomLeft, left: 32, bottom: Edge));
        Add(
            new Column(Space.S) { places.Mistakes, Toasts }
                .Packs(Align.End)
                .Pin(Anchor.TopRight, right: 32, top: 76)
        );
        Add(Corner.Pin(Anchor.TopRight, right: 32, top: 20));
        Add(Bottom);
    }

    /// <summary>All that makes sense only at the wheel.</summary>
    public Element VehicleHolder { get; } = new();

    public Element Controls { get; } = new();

    /// <summary>Indicators and horn, above what steers on the screen.</summary>
    public Row Stalk { get; } = new();

    public Element Instruments { get; } = new Element().Size(270, 246);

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

    public void Arrange(bool hasOnScreenControls, ControlScheme scheme)
    {
        bool hasClutchPedal = scheme.Clutch is not null;
        Controls.Visible = Stalk.Visible = hasOnScreenControls;
        _hasOnScreenControls = hasOnScreenControls;
        PlaceMinimap();
        Instruments.Zoom = hasOnScreenControls ? 0.8f : 1;
        if (hasOnScreenControls)
        {
            float steeringHeight = scheme.SteeringWheel?.Height ?? scheme.LeftArrow?.Height ?? 0;
            Stalk.Pin(Anchor.BottomLeft, left: 46, bottom: Edge + steeringHeight + Space.S);
            Instruments.Pin(Anchor.BottomRight, right: 4, bottom: 192);
            Gears.Pin(Anchor.BottomRight, right: hasClutchPedal ? 270 : 200, bottom: Edge);
            Bottom.Pin(Anchor.Bottom, right: hasClutchPedal ? 140 : 30, bottom: 16);
        }
        else
        {
            Instruments.Pin(Anchor.BottomRight, right: Edge, bottom: 14);
            Gears.Pin(Anchor.BottomRight, right: 32, bottom: 268);
            Bottom.Pin(Anchor.Bottom, bottom: 16);
        }
    }

    private void PlaceMinimap() => (_hasOnScreenControls || IsInCockpit ? _topLeft : _bottomLeft).Add(_places.Minimap);
}
