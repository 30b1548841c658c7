/*
 * Each frame it turns the stick into a way over the ground as the camera sees it, adds gravity,
 * and hands the step to the CharacterCapsule. The ground really covered then sets the pace of the
 * WalkerFigure. Both must be on the object before this component is created. The fall speed is
 * kept from frame to frame, until a teleport or disabling clears it.
 */
using Movaria.Game.Cameras;

namespace Movaria.Game.OnFoot.Movement;

/// <summary>Walks a character of free ride the way the stick points, as seen by the camera. It turns as it goes.</summary>
public sealed class FreeRideLocalCharacterController : Component, IWalkerController
{
    [Inject]
    private CameraData _cameras;

    private CharacterCapsule _characterController = null!;
    private WalkerFigure _figure = null!;
    private float _verticalSpeed;

    public float MoveSpeed { get; init; } = 4.5f;
    public float Gravity { get; init; } = -20;
    public float MaxFallSpeed { get; init; } = 25;
    public float RotationSharpness { get; init; } = 12;
    public float RotationDeadZone { get; init; } = 0.1f;

    public required WalkStick Stick { get; init; }

    protected override void OnCreated()
    {
        (_characterController, _figure) = (Object.GetRequired<CharacterCapsule>(), Object.GetRequired<WalkerFigure>());
        _characterController.Teleported += Rest;
    }

    protected override void OnDisabled() => Rest();

    protected override void OnFrame()
    {
        // Otherwise the floor of 0.001 s below would walk him on while time stands still.
        if (Time.Delta == 0)
            return;

        float delta = MathF.Max(Time.Delta, 0.001f);
        var stick = Stick.Read(delta);
        var (forward, right) = CameraAxes();
        var move = right * stick.X + forward * stick.Y;
        if (move.LengthSquared() > 1)
            move = Vector3.Normalize(move);

        if (_characterController.IsGrounded && _verticalSpeed < 0)
            _verticalSpeed = 0;
        // Even on the ground this ends below zero, about -0.33 m/s at 60 frames a second, so the
        // capsule keeps looking for ground beneath him.
        _verticalSpeed = MathF.Max(_verticalSpeed + Gravity * delta, -MaxFallSpeed);
        var before = Transform.Position;
        _characterController.Move(new Vector3(move.X * MoveSpeed, _verticalSpeed, move.Z * MoveSpeed) * delta);
        // At 60 frames a second each closes 1 - e^(-0.2), about 18 %, of the turn that is left;
        // the exponent keeps that pace at other frame rates.
        if (move.LengthSquared() > RotationDeadZone * RotationDeadZone)
            Transform.Rotation = Quaternion.Slerp(
                Transform.Rotation,
                Pose.Facing(Vector3.Zero, move).Rotation,
                1 - MathF.Exp(-RotationSharpness * delta)
            );
        // Legs keep step with the ground, also of who pushes against a wall.
        var gone = (Transform.Position - before) with { Y = 0 };
        (_figure.Speed, _figure.Grounded) = (gone.Length() / delta, _characterController.IsGrounded);
    }

    private void Rest() => (_verticalSpeed, _figure.Speed, _figure.Grounded) = (0, 0, true);

    private (Vector3 Forward, Vector3 Right) CameraAxes()
    {
        if (_cameras.CurrentCamera.Alive is not { } camera)
            return (Vector3.UnitZ, Vector3.UnitX);
        return (Level(camera.Transform.Forward), Level(camera.Transform.Right));

        static Vector3 Level(Vector3 axis) => (axis with { Y = 0 }) is var flat && flat.Length() > 1e-5f ? Vector3.Normalize(flat) : Vector3.Zero;
    }
}
