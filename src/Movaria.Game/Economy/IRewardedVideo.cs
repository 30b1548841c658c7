namespace Movaria.Game.Economy;

/// <summary>A film that pays for being watched to its end. Offers that need one aren't made while no feature registers this service.</summary>
public interface IRewardedVideo
{
    /// <summary>Whether one could start at once.</summary>
    bool IsLoaded { get; }

    /// <returns>Whether it has earned its reward.</returns>
    Task<bool> Show();
}
