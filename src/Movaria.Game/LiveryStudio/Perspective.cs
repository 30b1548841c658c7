using Movaria.Game.Cameras.Rig;
using Movaria.Rendering;

namespace Movaria.Game.LiveryStudio;

/// <summary>
/// Shows the car flat, as on a plan, to put lines and letters straight: from far away through a long lens. What then stands
/// in between is cut off.
/// </summary>
internal sealed class Perspective() : CameraExtension(CameraStage.Finalize)
{
    private const float BlendSeconds = 0.5f,
        TimesAsFar = 12;

    private float _blend;

    public bool OrthoOn { get; set; }

    /// <summary>Length and height of the car, in metres.</summary>
    public Vector2 CarSize { get; set; }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        _blend = Math.Clamp(_blend + (OrthoOn ? delta : -delta) / BlendSeconds, 0, 1);
        if (_blend == 0 || state.LookAt is not { } target)
            return;

        // What is as far away as the car keeps its size. From above, the lamps would be in the way.
        var forward = Vector3.Transform(Vector3.UnitZ, state.Orientation);
        float times = MathF.Pow(TimesAsFar, Easing.Smooth(_blend)),
            distance = Vector3.Dot(target - state.Position, forward),
            back = distance * (times - 1),
            steep = MathF.Abs(forward.Y),
            beforeCar = distance - 0.3f - 0.6f * (CarSize.X * MathF.Sqrt(1 - steep * steep) + CarSize.Y * steep);
        state.Position -= forward * back;
        state.Near += back + MathF.Max(0, beforeCar) * _blend * Easing.Smooth(0.3f, 0.8f, steep);
        state.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2)) / times));
    }
}
