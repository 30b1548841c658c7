/*
 * Measures a game's memory, meshes and components, so that two moments can be compared.
 */
using Movaria.Rendering;

namespace Movaria.Plays.Loading;

/// <summary>What a game holds on to.</summary>
internal readonly record struct Burden(long Megabytes, long MeshMegabytes, int Components)
{
    /// <summary>
    /// Garbage is collected first; shifting by 20 gives whole mebibytes, rounded down.
    /// </summary>
    public static Burden Of(GameHost game) =>
        new(
            GC.GetTotalMemory(forceFullCollection: true) >> 20,
            game.Get<Renderer>().MeshBytes >> 20,
            game.World.FindAll<Component>(Include.Inactive).Count
        );
}
