/*
 * Shows the speed as a number on a small plate in the instruments' lower right corner, only while
 * the car's state says the view is from inside. Each driving frame sets the plate's visibility
 * and, if it shows, passes it speed and unit; the plate repaints only when one of them differs.
 */
using Movaria.Game.Driving;
using Movaria.Game.Options;
using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>From the driver's seat, the speed in figures: the dashboard's dials are too small to read in a low resolution.</summary>
internal sealed class CockpitSpeed : HudPart, IOnEveryHud
{
    public static readonly SKSize Size = new(92, 60);

    private readonly Plate _plate = new Plate().Named("CockpitSpeed").Size(Size.Width, Size.Height);

    protected override void OnCreated() =>
        Hud.Layout.Instruments.Add(_plate.Pin(Anchor.BottomRight, right: ResourceMeter.Reach, bottom: ResourceMeter.Reach));

    protected override void OnFrame(VehicleController car)
    {
        _plate.Visible = StateOf(car).IsInterior.Value;
        // The sign is dropped, so reversing reads as positive, and the cast cuts off decimals:
        // 49.9 shows as 49. Whole numbers also spare repaints for tiny changes.
        if (_plate.Visible)
            _plate.Show((int)SpeedConverter.ConvertSpeed(MathF.Abs(car.Speed)), SpeedConverter.GetSpeedUnit());
    }

    private sealed class Plate : Element
    {
        private (int Speed, string Unit) _shown = (0, "");

        public void Show(int speed, string unit)
        {
            if (_shown == (speed, unit))
                return;
            _shown = (speed, unit);
            Invalidate();
        }

        protected override void Paint(Painter painter)
        {
            painter.Fill(SKRect.Create(Bounds.Width, Bounds.Height), HudPlate.Ground, Corner.Small, Corner.Lean);
            painter.TextAt(Figures.Of(_shown.Speed), TypeScale.FigureMedium, new SKPoint(Bounds.Width / 2, 23), Palette.Paper);
            painter.TextAt(_shown.Unit, TypeScale.Label, new SKPoint(Bounds.Width / 2, 47), Palette.Mist);
        }
    }
}
