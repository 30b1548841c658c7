using Movaria.Engine.Picture;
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
        if (!Visible || !tuner.IsAlive || _picture.Current is not { } eye)
            return;

        var way = tuner.CenterOfMass - eye.Transform.Position;
        float depth = Vector3.Dot(way, eye.Transform.Forward),
            scale = Bounds.Height / 2 / (MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2)) * MathF.Max(depth, 0.1f));
        var place = new SKPoint(
            MathF.Round(Bounds.Width / 2 + Vector3.Dot(way, eye.Transform.Right) * scale),
            MathF.Round(Bounds.Height / 2 - Vector3.Dot(way, eye.Transform.Up) * scale)
        );
        if (place == _place)
            return;

        (_place, _size) = (place, Radius * scale);
        Invalidate();
    }

    protected override void Paint(Painter painter)
    {
        painter.Circle(_place, _size, Palette.Paper.WithAlpha(230));
        painter.Circle(_place, _size / 2, Palette.Signal);
    }
}
