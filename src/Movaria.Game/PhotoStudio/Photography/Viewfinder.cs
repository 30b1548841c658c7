using Movaria.Engine.Window;
using Movaria.Game.Cameras.Rig;
using SkiaSharp;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>
/// The photograph is what lies in the frame on the screen, not all that is behind the controls. So the view on the
/// screen is wider than the photograph's, and turned until its middle lies in the middle of the frame.
/// </summary>
public sealed class Viewfinder() : CameraExtension(CameraStage.Finalize)
{
    [Inject]
    private Display _display;

    /// <summary>Where the frame is, as shares of the window from its upper left corner.</summary>
    public SKRect Frame { get; set; } = new(0, 0, 1, 1);

    /// <summary>The camera as the photograph needs it.</summary>
    public CameraState Shot { get; private set; }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        Shot = state;
        float tangent = MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2)) / Frame.Height,
            aspect = _display.Size.Width / (float)Math.Max(1, _display.Size.Height);
        state.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(tangent));
        float right = (Frame.MidX * 2 - 1) * tangent * aspect,
            up = (1 - Frame.MidY * 2) * tangent;
        state.Orientation *=
            Quaternion.CreateFromAxisAngle(Vector3.UnitY, -MathF.Atan(right)) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan(up));
    }
}
