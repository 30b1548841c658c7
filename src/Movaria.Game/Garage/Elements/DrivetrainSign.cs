using SkiaSharp;

namespace Movaria.Game.Garage.Elements;

/// <summary>A car's axles from above, its front to the right. Those that the engine turns are lit.</summary>
internal sealed class DrivetrainSign : Element
{
    private const float WheelLength = 12,
        WheelWidth = 4;

    private bool _front,
        _rear;

    public DrivetrainSign(string drivetrain = "")
    {
        (Width, Height) = (52, 20);
        Show(drivetrain);
    }

    /// <param name="drivetrain">"AWD", "RWD" or "FWD"; anything else has no picture.</param>
    public void Show(string drivetrain)
    {
        (_front, _rear) = (drivetrain is "FWD" or "AWD", drivetrain is "RWD" or "AWD");
        Visible = _front || _rear;
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        float middle = Height / 2,
            rear = WheelLength / 2,
            front = Width - WheelLength / 2;
        // The engine sits at the front.
        painter.Line(rear, middle, front, middle, _rear ? Palette.Signal : Palette.Fog, 3);
        Axle(rear, _rear);
        Axle(front, _front);

        void Axle(float x, bool isDriven)
        {
            var colour = isDriven ? Palette.Signal : Palette.Fog;
            painter.Line(x, 0, x, Height, colour, 3);
            painter.Fill(SKRect.Create(x - WheelLength / 2, 0, WheelLength, WheelWidth), colour, 2);
            painter.Fill(SKRect.Create(x - WheelLength / 2, Height - WheelWidth, WheelLength, WheelWidth), colour, 2);
        }
    }
}
