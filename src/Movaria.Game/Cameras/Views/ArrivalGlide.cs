using Movaria.Game.Cameras.Rig;
using Movaria.Rendering;

namespace Movaria.Game.Cameras.Views;

/// <summary>A drive begins with the camera coming down from above the street to its place behind the car.</summary>
public sealed class ArrivalGlide() : CarCameraExtension(CameraStage.Body)
{
    public const float Seconds = 2.2f;
    private static readonly Vector3 From = new(0, 1.6f, -4);

    private float _awakeFor;

    protected internal override void Apply(ref CameraState state, float delta) =>
        state.Position += Vector3.Transform(From, Car.Transform.Rotation) * (1 - Easing.Smooth(_awakeFor / Seconds));

    protected override void OnFrame()
    {
        if (Car.IsAwake)
            _awakeFor += Time.Delta;
        Enabled = _awakeFor < Seconds;
    }
}
