/*
 * Gives each car it is fitted to a simple chase view with its own Viewpoint, apart from the
 * virtual cameras. Yaw, pitch and pace trail the car's values a little more each late frame, and
 * the pose and field of view are worked out from them afresh. A teleport sets the angles at once,
 * so the view doesn't swing round.
 */
using Movaria.Game.Driving;
using Movaria.Game.States;

namespace Movaria.Game.Cameras;

/// <summary>Follows a car from behind, swinging after it through bends, and stays in front of walls.</summary>
public sealed class ChaseCamera : Component
{
    [Inject]
    private PhysicsModule _physics;
    private VehicleController _car = null!;
    private Viewpoint _viewpoint = null!;
    private float _yaw,
        _pitch,
        _pace;

    protected override void OnCreated()
    {
        _car = Object.GetInParents<VehicleController>()!;
        _car.Teleported += Jump;
    }

    protected override void OnStarted()
    {
        _viewpoint = Object.Add(new Viewpoint { Priority = 1 });
        Object.Active = GameStateManager.InstanceOrNull?.IsGarageState != true;
        Jump();
    }

    protected override void OnLateFrame()
    {
        var (angles, size) = (_car.Transform.Angles, _car.Design.Size);
        _yaw += Degrees.Between(_yaw, angles.Y) * Share(0.25f);
        _pitch += Degrees.Between(_pitch, angles.X) * Share(0.6f);
        _pace += (MathF.Min(1, _car.SpeedKmh / 200) - _pace) * Share(0.5f);

        var pivot = _car.Transform.Position + Vector3.UnitY * (size.Height * 1.05f);
        var back = Vector3.Transform(-Vector3.UnitZ, Degrees.ToRotation(new Vector3(_pitch + 9, _yaw, 0)));
        // TailZ is negative behind the car's origin, so subtracting it adds length: with a tail at
        // -2.2 and a height of 1.5 this gives 2.4 + 2.2 + 1.2 = 5.8 m.
        float distance = 2.4f - size.TailZ + size.Height * 0.8f;
        if (_physics.SphereCast(pivot, 0.3f, back, distance, Layers.Default | Layers.Roads, out var wall))
            distance = MathF.Max(1, wall.Distance);
        Transform.Pose = Pose.At(pivot + back * distance, new Vector3(_pitch + 6.5f, _yaw, 0));
        _viewpoint.FieldOfView = 52 + 12 * _pace;
    }

    /// <summary>
    /// The part of the remaining gap to close in this frame, independent of the frame rate: for
    /// 0.25 s and a frame of 1/60 s about 6 %.
    /// </summary>
    private float Share(float seconds) => 1 - MathF.Exp(-Time.Delta / seconds);

    private void Jump() => (_yaw, _pitch) = (_car.Transform.Angles.Y, _car.Transform.Angles.X);
}

internal sealed class ChaseCameraFitting : CarFitting
{
    public override void Fit(SceneObject car, CarBlueprint blueprint) => car.AddChild("ChaseCamera").Add(new ChaseCamera());
}
