using Movaria.Game.OnFoot;
using Movaria.Game.OnFoot.Movement;

namespace Movaria.Game.Tests.Characters;

public sealed class OnFootRulesTests
{
    [Theory]
    [InlineData(CarOccupancyMode.InCar, 1, 0, false, false, false, CarEnterExitAction.ExitCar, CarExitSide.Left)]
    [InlineData(CarOccupancyMode.InCar, -1.5f, 0, false, false, false, CarEnterExitAction.None, CarExitSide.None)]
    [InlineData(CarOccupancyMode.InCar, 0, 0, false, true, false, CarEnterExitAction.ExitCar, CarExitSide.Right)]
    [InlineData(CarOccupancyMode.InCar, 0, 0, false, true, true, CarEnterExitAction.None, CarExitSide.None)]
    [InlineData(CarOccupancyMode.OnFoot, 0, 5, false, false, false, CarEnterExitAction.EnterCar, CarExitSide.None)]
    [InlineData(CarOccupancyMode.OnFoot, 0, 5.1f, false, false, false, CarEnterExitAction.ShowTravelPanel, CarExitSide.None)]
    [InlineData(CarOccupancyMode.OnFoot, 0, 900, true, false, false, CarEnterExitAction.EnterCar, CarExitSide.None)]
    public void A_press_gets_in_or_out_or_offers_a_taxi(
        CarOccupancyMode mode,
        float carSpeed,
        float distance,
        bool hasPaid,
        bool leftBlocked,
        bool rightBlocked,
        CarEnterExitAction action,
        CarExitSide side
    )
    {
        var decision = CarEnterExitCore.Evaluate(new(mode, carSpeed, 1, distance, 5, hasPaid, new(leftBlocked, rightBlocked)));

        Assert.Equal((action, side), (decision.Action, decision.ExitSide));
    }

    [Fact]
    public void In_a_session_he_walks_where_he_faces_and_glides_to_a_stop()
    {
        var input = new CharacterMovementInput(
            Input: Vector2.Zero,
            CameraForward: Vector3.Zero,
            CameraRight: Vector3.UnitX,
            CurrentForward: Vector3.UnitX,
            IsGrounded: true,
            PreviousVerticalSpeed: -9,
            PreviousLerpedInputMagnitude: 1,
            DeltaTime: 0.1f,
            Gravity: -20,
            MaxVerticalSpeed: 25,
            MoveSpeed: 4,
            InputMagnitudeLerpFactor: 0.05f,
            RotationDeadZone: 0.1f
        );
        var gliding = CharacterMovementCore.Evaluate(input);
        Assert.Equal(new Vector3(3.8f, -2, 0), gliding.MoveVelocity);
        Assert.False(gliding.ShouldRotate);
        Assert.Equal(1.9f, CharacterMovementCore.Evaluate(input with { SpeedCurve = _ => 0.5f }).AnimationMovementSpeed, 0.001f);

        // Under a camera that looks straight down the stick still has a meaning; and nothing falls faster than it may.
        var falling = CharacterMovementCore.Evaluate(input with { Input = Vector2.UnitY, IsGrounded = false, PreviousVerticalSpeed = -24 });
        Assert.True(falling.ShouldRotate);
        Assert.Equal(Vector3.UnitZ, Vector3.Transform(Vector3.UnitZ, falling.DesiredRotation));
        Assert.Equal(-25, falling.VerticalSpeed);
    }
}
