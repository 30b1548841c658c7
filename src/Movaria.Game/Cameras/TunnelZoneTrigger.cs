using Movaria.City;
using Movaria.Game.City;
using Movaria.Game.Driving;
using Movaria.Game.States;
using Movaria.Physics.Bodies;

namespace Movaria.Game.Cameras;

internal sealed class TunnelFitting : MapFitting
{
    public override MapPart Prepare(GeneratedCity city)
    {
        var tunnels = city.Places.Zones.Where(zone => zone.Kind == ZoneKind.Tunnel).ToList();
        return new("Tunnels", root => root.Add(new TunnelZoneTrigger { Tunnels = tunnels }));
    }
}

/// <summary>
/// In a tunnel the view is that from the driver's seat, and stays so. The boxes along a tunnel overlap, and so may
/// tunnels: the view from before comes back once the car has left them all.
/// </summary>
public sealed class TunnelZoneTrigger : Component
{
    [Inject]
    private CameraData _cameras;
    private readonly HashSet<(TriggerZone Zone, SceneObject Car)> _inside = [];
    private bool _isApplyingCameraMode;

    public required IReadOnlyList<Zone> Tunnels { private get; init; }

    /// <summary>Without it the player keeps his view, and may change it.</summary>
    public bool ForcesInteriorCamera { get; init; } = true;

    public void ForceInteriorCamera() => SetMode(CameraMode.Interior);

    protected override void OnCreated()
    {
        Listen(Topics.Level.HOT_RELOAD_RESET_UI, OnReset);
        Listen(CameraData.ChangeCameraMode, OnModeChanged);
        foreach (var tunnel in Tunnels)
        {
            var home = Object.AddChild("Tunnel", at: Pose.Facing(tunnel.Centre, tunnel.Heading));
            var zone = home.Add(new TriggerZone { Shape = new BoxCollider(2 * tunnel.HalfSize) });
            zone.Entered += visitor => OnEntered(zone, visitor);
            // Others drive through tunnels, too.
            zone.Exited += visitor => OnExited(zone, visitor);
        }
    }

    protected override void OnDisabled()
    {
        if (_inside.Count == 0)
            return;

        _inside.Clear();
        Release();
    }

    private void OnEntered(TriggerZone zone, SceneObject visitor)
    {
        if (
            visitor.Get<VehicleController>() is not { } car
            || car != LevelManager.InstanceOrNull?.PlayerCar
            || !ForcesInteriorCamera
            || !_inside.Add((zone, visitor))
            || _inside.Count > 1
        )
            return;

        _cameras.SetCameraSwitchLock(true);
        ForceInteriorCamera();
    }

    private void OnExited(TriggerZone zone, SceneObject visitor)
    {
        if (_inside.Remove((zone, visitor)) && _inside.Count == 0)
            Release();
    }

    private void Release()
    {
        var before = _cameras.ChosenMode;
        _cameras.SetCameraSwitchLock(false);
        SetMode(before);
    }

    private void OnModeChanged(CameraMode mode)
    {
        // A player who has got out in the tunnel sees and hears it from outside his car.
        if (_inside.Count > 0 && !_isApplyingCameraMode && mode != CameraMode.Interior && LevelManager.InstanceOrNull?.Walker is null)
            ForceInteriorCamera();
    }

    /// <summary>The level begins anew, with the car at its start.</summary>
    private void OnReset()
    {
        if (_inside.Count == 0)
            return;

        _inside.Clear();
        _cameras.SetCameraSwitchLock(false);
        SetMode(CameraMode.Exterior);
    }

    private void SetMode(CameraMode mode)
    {
        if (_cameras.CameraMode == mode)
            return;

        _isApplyingCameraMode = true;
        try
        {
            _cameras.SetCameraMode(mode);
        }
        finally
        {
            _isApplyingCameraMode = false;
        }
    }
}
