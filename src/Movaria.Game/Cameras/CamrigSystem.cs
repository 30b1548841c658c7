using Movaria.Game.Cameras.Rig;
using Movaria.Game.Driving;

namespace Movaria.Game.Cameras;

/// <summary>The views of one car, in the order of <see cref="CameraMode"/>: one of them is wanted at a time.</summary>
public sealed class CamrigSystem(VirtualCamera[] cameras)
{
    private const int LivePriority = 10;

    private const float ChaseBlend = 0.45f;

    private CameraMode _mode;

    /// <summary>Another camera is wanted: its name, and that of the one before, or "".</summary>
    public event Action<string, string>? OnCameraLive;

    public ReadOnlySpan<VirtualCamera> Cameras => cameras;

    public VirtualCamera Current => cameras[(int)_mode];

    /// <summary>Only between the two chase views: any other way would lead through the car.</summary>
    public static bool Blends(CameraMode from, CameraMode to) => from <= CameraMode.ExteriorFar && to <= CameraMode.ExteriorFar;

    public void SetCurrentCamera(CameraMode mode)
    {
        float blend = Blends(_mode, mode) ? ChaseBlend : 0;
        string before = Current.Priority == LivePriority ? Current.Object.Name : "";
        Current.Priority = 0;
        _mode = mode;
        (Current.Priority, Current.BlendIn) = (LivePriority, blend);
        OnCameraLive?.Invoke(Current.Object.Name, before);
    }

    public VirtualCamera? GetCamera(string name) => Array.Find(cameras, camera => camera.Object.Name == name);

    /// <summary>Cuts to a new place. Only a camera that keeps its position stays there.</summary>
    public void SetCameraPosition(string name, Vector3 position)
    {
        if (GetCamera(name) is not { } camera)
            return;

        camera.Transform.Pose = Pose.At(position);
        camera.Get<CamrigKeepPositionExtension>()?.TargetPosition = position;
        camera.Jump();
    }

    public void SetTargetOverride(string name, Transform target)
    {
        if (GetCamera(name) is { } camera)
            (camera.Follow, camera.LookAt) = (target, target);
    }

    public void SetTargetFollowOffset(string name, Vector3 offset) => GetCamera(name)?.FollowOffset = offset;

    public void SetGlobalTarget(Transform target)
    {
        foreach (var camera in cameras)
            (camera.Follow, camera.LookAt) = (target, target);
    }
}
