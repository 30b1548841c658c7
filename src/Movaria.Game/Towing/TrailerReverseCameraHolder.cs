namespace Movaria.Game.Towing;

/// <summary>Where the towing car's reverse camera sits.</summary>
public sealed class TrailerReverseCameraHolder : Component
{
    public required Transform ReverseCamera { get; init; }
}
