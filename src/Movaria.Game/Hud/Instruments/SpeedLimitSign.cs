using Movaria.Game.Driving;
using Movaria.Game.Options;
using Movaria.Game.Rules;
using SkiaSharp;

namespace Movaria.Game.Hud.Instruments;

/// <summary>In lessons, the limit of the road under the car. It turns red and pulses while the car is faster.</summary>
internal sealed class SpeedLimitSign : HudPart, IOnEveryHud
{
    private readonly SpeedLimitNotice _notice = new();
    private readonly Sign _sign = new();
    private readonly RoadLimit _roadLimit = new();

    /// <summary>In km/h, as the player reads it now.</summary>
    public int Limit => _notice.Shown;

    protected override void OnCreated() => Hud.Layout.SpeedLimit.Add(_sign);

    protected override void OnFrame(VehicleController car)
    {
        var place = Hud.Layout.SpeedLimit;
        place.Visible = UIInGameBase.Mode.JudgesDriving;
        if (!place.Visible)
            return;

        _notice.Step(_roadLimit.Follow(car.Transform), Time.Delta);

        // The sign warns of a lower limit at once, also while it still shows the old one. The figures are those that the player
        // reads: whole km/h would exceed a limit in miles before the speedometer shows it.
        bool isTooFast = (int)SpeedConverter.ConvertSpeed(MathF.Abs(car.Speed)) > SpeedConverter.OnSign(_notice.Counting);
        int limit = _notice.Shown == RoadLimit.None ? RoadLimit.None : SpeedConverter.OnSign(_notice.Shown);
        _sign.Show(limit, SpeedConverter.IsMetric() ? "kph" : "mph", isTooFast);
        // Beside the dial, or what stands in for it.
        place.Pin(
            Anchor.BottomRight,
            right: Hud.Layout.IsInCockpit ? ResourceMeter.Reach + CockpitSpeed.Size.Width + Space.S : Hud.Layout.Dial.Width - Space.M,
            bottom: ResourceMeter.Reach
        );
        place.Zoom = isTooFast ? 1.07f + 0.07f * (float)Math.Sin(Time.Now * 2 * Math.Tau) : 1;
    }

    private sealed class Sign : Element
    {
        private static readonly SKColor Red = new(0xFFE02B20);
        private static readonly TextStyle UnitStyle = TypeScale.Small with { Size = 9.5f, Weight = 700 };

        private (int Limit, string Unit, bool IsTooFast) _shown = (0, "", false);

        public void Show(int limit, string unit, bool isTooFast)
        {
            if (_shown == (limit, unit, isTooFast))
                return;
            _shown = (limit, unit, isTooFast);
            Invalidate();
        }

        protected override void Paint(Painter painter)
        {
            var middle = new SKPoint(Bounds.Width / 2, Bounds.Height / 2);
            if (_shown.Limit == RoadLimit.None)
            {
                PaintNone(painter, middle);
                return;
            }
            var ink = _shown.IsTooFast ? SKColors.White : Palette.Ink;
            painter.Circle(middle, 29, SKColors.White);
            painter.Circle(middle, 27.5f, Red);
            painter.Circle(middle, 22.5f, _shown.IsTooFast ? Red : SKColors.White);
            painter.TextAt(Figures.Of(_shown.Limit), TypeScale.Figure, middle - new SKPoint(0, 3), ink);
            painter.TextAt(_shown.Unit, UnitStyle, middle + new SKPoint(0, 12), ink);
        }

        /// <summary>The sign that ends all limits: thin black stripes on white.</summary>
        private static void PaintNone(Painter painter, SKPoint middle)
        {
            painter.Circle(middle, 29, Palette.Ink);
            painter.Circle(middle, 27, SKColors.White);
            for (int i = -2; i <= 2; i++)
            {
                // As long as the circle is wide there.
                float aside = i * 4.5f,
                    half = MathF.Sqrt(25 * 25 - aside * aside) * 0.707f;
                var (x, y) = (middle.X + aside * 0.707f, middle.Y + aside * 0.707f);
                painter.Line(x - half, y + half, x + half, y - half, Palette.Ink, thickness: 2);
            }
        }
    }
}
