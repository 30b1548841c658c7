/*
 * Pulls the eye along its line to the target until it lies within the box from Low to High, and
 * widens the view so the target keeps its size.
 */
using Movaria.Game.Cameras.Rig;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>Where the set ends, the eye comes closer to the car and the lens widens instead.</summary>
internal sealed class StayOnSet() : CameraExtension(CameraStage.Finalize)
{
    public required Vector3 Low { get; init; }

    public required Vector3 High { get; init; }

    protected internal override void Apply(ref CameraState state, float delta)
    {
        if (state.LookAt is not { } target)
            return;
        var way = state.Position - target;
        float share = 1;
        for (int axis = 0; axis < 3; axis++)
        {
            // Room is measured from the target to the side the eye is on, and the tightest axis
            // decides. Ten metres out with five of room gives a share of 0.5, and a 23 degree view
            // becomes about 44. The lower limits keep both divisions from meeting zero.
            float room = way[axis] > 0 ? High[axis] - target[axis] : target[axis] - Low[axis];
            share = MathF.Min(share, MathF.Max(room, 0.1f) / MathF.Max(MathF.Abs(way[axis]), 1e-4f));
        }

        state.Position = target + way * share;
        state.FieldOfView = 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(state.FieldOfView / 2)) / share));
    }
}
