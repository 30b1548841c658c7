using Movaria.Game.Cameras;
using Movaria.Game.Driving.Keys;
using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game.Multiplayer.Characters;

/// <summary>Walks the player's own character in a session. He goes where he faces, turns by degrees, and jumps.</summary>
internal sealed class NetworkCharacterController(NetworkCharacter shared, WalkStick stick) : Component, IWalkerController
{
    private const float Gravity = -20,
        JumpImpulse = 8,
        MaxVerticalSpeed = 5,
        RotationDeadZone = 0.1f,
        RotationLerpFactor = 0.2f,
        InputMagnitudeLerpFactor = 0.05f;

    [Inject]
    private CameraData _cameras;

    [Inject]
    private DrivingKeys _keys;

    private CharacterCapsule _capsule = null!;
    private WalkerFigure _figure = null!;
    private Vector2 _input;
    private bool _isJumpPressed,
        _isSprinting;
    private float _verticalSpeed,
        _lerpedInputMagnitude;

    /// <summary>In m/s at a full stick: as fast as in a free ride.</summary>
    public float MoveSpeed { get; init; } = 4.5f;

    public float SprintSpeed { get; init; } = 5.335f;

    /// <summary>A further factor of the speed, by how far the stick is pushed, from 0 to 1.</summary>
    public Func<float, float>? RadialSpeedMultiplier { get; init; }

    /// <param name="ignoreGrounded">Also in the air.</param>
    /// <param name="overrideImpulse">In m/s, in place of the usual one.</param>
    public void Jump(bool ignoreGrounded = false, float? overrideImpulse = null)
    {
        if (!_capsule.IsGrounded && !ignoreGrounded)
            return;

        _verticalSpeed += overrideImpulse ?? JumpImpulse;
        shared.Jump();
    }

    protected override void OnCreated()
    {
        (_capsule, _figure) = (Object.GetRequired<CharacterCapsule>(), Object.GetRequired<WalkerFigure>());
        shared.Jumped += _figure.Jump;
        _capsule.Teleported += Rest;
    }

    protected override void OnDisabled() => Rest();

    // Steps may come twice a frame or not at all: a press counts once.
    protected override void OnFrame()
    {
        _input = stick.Read(Time.Delta);
        _isJumpPressed |= _keys.WasPressed(DrivingAction.Handbrake);
        _isSprinting = _keys.IsDown(DrivingAction.Clutch);
    }

    protected override void OnFixedStep()
    {
        var forward = _cameras.CurrentCamera.Alive is { } camera ? camera.Transform.Forward with { Y = 0 } : Vector3.UnitZ;
        forward = forward.LengthSquared() > 1e-8f ? Vector3.Normalize(forward) : default;
        var step = CharacterMovementCore.Evaluate(
            new(
                _input,
                forward,
                new Vector3(forward.Z, 0, -forward.X),
                Transform.Forward,
                _capsule.IsGrounded,
                _verticalSpeed,
                _lerpedInputMagnitude,
                Time.Delta,
                Gravity,
                MaxVerticalSpeed,
                _isSprinting ? SprintSpeed : MoveSpeed,
                InputMagnitudeLerpFactor,
                RotationDeadZone
            )
            {
                SpeedCurve = RadialSpeedMultiplier,
            }
        );
        (_verticalSpeed, _lerpedInputMagnitude) = (step.VerticalSpeed, step.LerpedInputMagnitude);
        var before = Transform.Position;
        _capsule.Move(step.MoveVelocity * Time.Delta);
        if (step.ShouldRotate)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, step.DesiredRotation, RotationLerpFactor);

        // Legs keep step with the ground, also of who pushes against a wall.
        var gone = (Transform.Position - before) with { Y = 0 };
        (shared.Speed, shared.IsGrounded) = (_figure.Speed, _figure.Grounded) = (gone.Length() / Time.Delta, _capsule.IsGrounded);
        if (_isJumpPressed)
            Jump();
        _isJumpPressed = false;
    }

    private void Rest() =>
        (_verticalSpeed, _lerpedInputMagnitude, _input, _isJumpPressed, _figure.Speed, _figure.Grounded) = (0, 0, default, false, 0, true);
}
