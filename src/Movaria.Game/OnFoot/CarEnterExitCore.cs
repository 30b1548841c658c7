namespace Movaria.Game.OnFoot;

public enum CarOccupancyMode
{
    InCar,
    OnFoot,
}

public enum CarEnterExitAction
{
    None,
    ExitCar,
    EnterCar,
    ShowTravelPanel,
}

public enum CarEnterExitBlockReason
{
    None,
    SpeedTooHigh,
    ExitsBlocked,
    TooFarFromCar,
}

public enum CarExitSide
{
    None,
    Left,
    Right,
}

public readonly record struct CarExitProbeResult(bool LeftBlocked, bool RightBlocked);

/// <param name="CarSpeed">In m/s, negative in reverse.</param>
public readonly record struct CarEnterExitInput(
    CarOccupancyMode Mode,
    float CarSpeed,
    float MaxExitSpeed,
    float DistanceToCar,
    float EnterDistanceThreshold,
    bool BypassDistanceCheck,
    CarExitProbeResult ExitProbe
);

public readonly record struct CarEnterExitDecision(CarEnterExitAction Action, CarEnterExitBlockReason BlockReason, CarExitSide ExitSide)
{
    public static CarEnterExitDecision Allow(CarEnterExitAction action, CarExitSide exitSide = CarExitSide.None) =>
        new(action, CarEnterExitBlockReason.None, exitSide);

    public static CarEnterExitDecision Block(CarEnterExitBlockReason reason) =>
        new(reason == CarEnterExitBlockReason.TooFarFromCar ? CarEnterExitAction.ShowTravelPanel : CarEnterExitAction.None, reason, CarExitSide.None);
}

/// <summary>Whether the player may get out of the car, and on which side, or into it; in free ride as in sessions.</summary>
public static class CarEnterExitCore
{
    /// <summary>What blocks a door: all but streets and cars.</summary>
    public const Layers ExitMask = Layers.All & ~(Layers.Roads | Layers.Vehicle | Layers.IgnoreRaycast | Layers.CarCollider);

    public static CarEnterExitDecision Evaluate(in CarEnterExitInput input)
    {
        if (input.Mode == CarOccupancyMode.OnFoot)
            return input.BypassDistanceCheck || input.DistanceToCar <= input.EnterDistanceThreshold
                ? CarEnterExitDecision.Allow(CarEnterExitAction.EnterCar)
                : CarEnterExitDecision.Block(CarEnterExitBlockReason.TooFarFromCar);
        if (MathF.Abs(input.CarSpeed) > input.MaxExitSpeed)
            return CarEnterExitDecision.Block(CarEnterExitBlockReason.SpeedTooHigh);

        var side = ResolveExitSide(input.ExitProbe);
        return side == CarExitSide.None
            ? CarEnterExitDecision.Block(CarEnterExitBlockReason.ExitsBlocked)
            : CarEnterExitDecision.Allow(CarEnterExitAction.ExitCar, side);
    }

    /// <summary>The driver's own door first.</summary>
    public static CarExitSide ResolveExitSide(CarExitProbeResult probe) =>
        !probe.LeftBlocked ? CarExitSide.Left
        : !probe.RightBlocked ? CarExitSide.Right
        : CarExitSide.None;
}
