namespace Movaria.Game.Options;

/// <summary>The four steps of <see cref="Settings.Quality"/>.</summary>
public enum DeviceRange
{
    Low,
    Medium,
    High,
    Ultra,
}
