using Movaria.Game.Core;

namespace Movaria.Game.Driving;

/// <summary>What the switches of one car say, for all that show it.</summary>
public sealed class CarState
{
    /// <summary>0 stopped, 1 normal, 2 fast.</summary>
    public Observable<int> WipersState { get; } = new(0);

    public Observable<LightsState> LightsState { get; } = new();

    /// <summary>Whether the camera sits inside. Only <see cref="CarContainer"/> sets it.</summary>
    public Observable<bool> IsInterior { get; } = new();

    /// <summary>Only <see cref="CarContainer"/> sets it.</summary>
    public Observable<bool> EngineIsRunning { get; } = new();

    public Observable<bool> ShowTrailerButton { get; } = new(false);
}
