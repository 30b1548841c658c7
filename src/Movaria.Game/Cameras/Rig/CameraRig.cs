/*
 * Picks the live virtual camera once per frame and has every brain show it. The input deltas are
 * cleared only after that, because the cameras read them while they are updated; without a live
 * camera they are cleared too, so nothing piles up.
 */
namespace Movaria.Game.Cameras.Rig;

/// <summary>Positions the cameras once per frame, when everything else has its final position.</summary>
public sealed class CameraRig(CameraData data, Clock time, PhysicsModule physics) : FrameModule
{
    internal List<VirtualCamera> Cameras { get; } = [];

    internal List<CameraBrain> Brains { get; } = [];

    internal ClearSight Sight { get; } = new(physics);

    protected override void PlaceCameras()
    {
        if (MostWanted() is { } live)
        {
            foreach (var brain in Brains)
                brain.Show(live, time.Delta);
        }

        Sight.Advance(time.Delta);
        data.Reset();
    }

    private VirtualCamera? MostWanted()
    {
        VirtualCamera? best = null;
        foreach (var camera in Cameras)
        {
            // With equal priorities the camera later in the list wins.
            if (camera.IsAlive && camera.Priority >= (best?.Priority ?? int.MinValue))
                best = camera;
        }

        return best;
    }
}
