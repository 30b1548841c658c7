using Movaria.Engine.Window;
using Movaria.Game.Cameras.Rig;

namespace Movaria.Game.Cameras.Views;

/// <summary>Opens the lens in a narrow window, which would otherwise cut off the side streets and the mirrors.</summary>
public sealed class NarrowWindowLens() : CameraExtension(CameraStage.Noise)
{
    private const float WideEnough = 1.6f,
        MostWidening = 1.5f;

    [Inject]
    private Display _display;

    protected internal override void Apply(ref CameraState state, float delta)
    {
        float widening = Math.Clamp(WideEnough * _display.Size.Height / Math.Max(1, _display.Size.Width), 1, MostWidening);
        state.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(widening * MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2))));
    }
}
