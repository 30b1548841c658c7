using Movaria.Game.Cameras.Rig;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras;

/// <summary>The views of one car, in the order of <see cref="CameraMode"/>: one of them is wanted at a time.</summary>
public sealed class CamrigSystem(VirtualCamera[] cameras)
{
    private const int LivePriority = 10;

    private const float ChaseBlend = 0.45f;

    private CameraMode _mode;

    public ReadOnlySpan<VirtualCamera> Cameras => cameras;

    public VirtualCamera Current => cameras[(int)_mode];

    /// <summary>Only between the two chase views: any other way would lead through the car.</summary>
    public static bool Blends(CameraMode from, CameraMode to) => from <= CameraMode.ExteriorFar && to <= CameraMode.ExteriorFar;

    public void SetCurrentCamera(CameraMode mode)
    {
        float blend = Blends(_mode, mode) ? ChaseBlend : 0;
        Current.Priority = 0;
        _mode = mode;
        (Current.Priority, Current.BlendIn) = (LivePriority, blend);
    }

    public VirtualCamera? GetCamera(string name) => Array.Find(cameras, camera => camera.Object.Name == name);
}
