using Movaria.Game.Core;
using Movaria.Game.Driving.Keys;
using Movaria.Game.Hud.Buttons;
using Movaria.Game.States;
using SkiaSharp;

namespace Movaria.Game.Navigation;

/// <summary>
/// The small map on the driving display. It turns with the car, shows more land at speed, and opens the large one. From
/// the driver's seat the car has a map of its own, and a button is left of this one.
/// </summary>
public sealed class UIMinimap : BaseMinimapDisplay
{
    internal const float PlateWidth = 240;
    private const float PlateHeight = 168,
        SlowMetresAcross = 240,
        FastMetresAcross = 420,
        FastSpeed = 35;

    [Inject]
    private DrivingKeys _keys;

    [Inject]
    private Strings _strings;
    private Plate? _plate;
    private HudButton? _button;
    private TurnHint? _hint;
    private (Vector2 Centre, float Heading, float Across, int Version) _shown = (default, 0, SlowMetresAcross, -1);
    private bool _isSharp;
    private float _across = SlowMetresAcross;

    protected override void OnInitialized()
    {
        var place = LevelManager.Instance.UI.Alive?.Places.Minimap;
        place?.Add(_hint = new TurnHint(_strings));
        place?.Add(_plate = new Plate(this).Named("Minimap"));
        place?.Add(_button = new HudButton(DrivingAction.Map, Symbol.Map) { Visible = false });
    }

    protected override void OnLateFrame()
    {
        if (_plate is null || LevelManager.Instance is not { PlayerCar: { } car, PlayerTransform: { } player })
            return;

        if (_keys.WasPressed(DrivingAction.Map))
            OpenFullMap();
        _hint?.Show(GPSSystem.Instance.Line);
        _button!.Visible = LevelManager.Instance.UI.Alive?.Layout.IsInCockpit == true;
        _plate.Visible = !_button.Visible;
        _button.Show(null);

        float wanted = float.Lerp(SlowMetresAcross, FastMetresAcross, MathF.Min(1, MathF.Abs(car.Speed) / FastSpeed));
        _across = float.Lerp(_across, wanted, Lag.Share(Time.Delta, 1));
        var centre = new Vector2(player.Position.X, player.Position.Z);
        float heading = player.Angles.Y;
        // Less than half a pixel is not worth painting.
        if (
            Vector2.Distance(centre, _shown.Centre) < 0.5f * _across / PlateWidth
            && MathF.Abs(Degrees.Between(heading, _shown.Heading)) < 0.2f
            && MathF.Abs(_across - _shown.Across) < 0.5f
            && Version == _shown.Version
            && _isSharp
        )
            return;

        _shown = (centre, heading, _across, Version);
        _plate.Invalidate();
    }

    protected override void OnDestroyed()
    {
        _plate?.RemoveFromParent();
        _button?.RemoveFromParent();
        _hint?.RemoveFromParent();
    }

    private void OpenFullMap() => Get<MinimapManager>()?.ChangeMapMode();

    private sealed class Plate : Element
    {
        private readonly UIMinimap _map;
        private readonly SKRoundRect _frame = new();

        public Plate(UIMinimap map) => (_map, Width, Height, Solid) = (map, PlateWidth, PlateHeight, true);

        protected override void Paint(Painter painter)
        {
            var (centre, heading, across, _) = _map._shown;
            _frame.SetRect(LocalBounds, Corner.Large, Corner.Large);
            painter.Canvas.Save();
            painter.Canvas.ClipRoundRect(_frame, SKClipOperation.Intersect, antialias: true);
            _map._isSharp = _map.Paint(painter, new MapView(LocalBounds, new SKPoint(Width / 2, Height * 0.68f), centre, Width / across, heading));
            painter.Canvas.Restore();
            painter.Outline(LocalBounds, Palette.Paper.WithAlpha(40), 1, Corner.Large);
        }

        protected override void OnPointerDown(ref PointerEvent e)
        {
            e.Handled = true;
            _map.OpenFullMap();
        }
    }
}
