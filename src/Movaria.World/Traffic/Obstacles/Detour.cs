using Movaria.Roads.Network;

namespace Movaria.Traffic.Obstacles;

/// <summary>A car's way outside its lane. Without an obstacle it only steers back in, as from the kerb.</summary>
/// <param name="Beside">The lane that it borrows.</param>
/// <param name="Start">Where along its own lane it has pulled out.</param>
/// <param name="End">Where it will be back.</param>
/// <param name="Aside">How far it goes from its lane's middle; positive is to the right.</param>
internal readonly record struct Detour(Obstacle? Around = null, Lane? Beside = null, float Start = 0, float End = 0, float Aside = 0)
{
    /// <summary>Metres to the side for each metre driven.</summary>
    public const float Slope = 0.45f;

    public const float TopSpeed = 5;
}
