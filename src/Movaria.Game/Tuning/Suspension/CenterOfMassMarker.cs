/*
 * Projects the car's centre of mass onto the screen in Follow and paints two circles there, so
 * Follow has to be called as the camera or the car moves.
 */
using SkiaSharp;

namespace Movaria.Game.Tuning.Suspension;

/// <summary>A ball at the car's centre of mass, seen through its body.</summary>
internal sealed class CenterOfMassMarker(SuspensionLiveTuner tuner) : Element
{
    private const float Radius = 0.05f;

    private readonly PictureModule _picture = GameHost.Current.Get<PictureModule>();
    private SKPoint _place;
    private float _size;

    public void Follow()
    {
        if (
            !Visible
            || !tuner.IsAlive
            || _picture.Current is not { } eye
            || eye.ToScreen(tuner.CenterOfMass) is not { } centre
            || eye.ToScreen(tuner.CenterOfMass + eye.Transform.Right * Radius) is not { } edge
        )
            return;

        // Dividing by the root's scale turns screen pixels into layout units: at scale 2, a centre
        // at X 800 and an edge at 830 give a place of 400 and a size of 15.
        float scale = Root!.Scale;
        var place = new SKPoint(MathF.Round(centre.X / scale), MathF.Round(centre.Y / scale));
        if (place == _place)
            return;

        (_place, _size) = (place, (edge.X - centre.X) / scale);
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        painter.Circle(_place, _size, Palette.Paper.WithAlpha(230));
        painter.Circle(_place, _size / 2, Palette.Signal);
    }
}
