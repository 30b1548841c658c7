using Movaria.City;
using Movaria.Game.Core;

namespace Movaria.Game.City.Terrain;

/// <summary>A tile of a map's land.</summary>
/// <param name="Reference">Its address among the assets.</param>
/// <param name="Bounds">For distances.</param>
/// <param name="BakedRendererIndex">Its place in the list of tiles, which is what tells it from the others.</param>
public readonly record struct TerrainAsset(string Reference, AlignedBox Bounds, Vector3 Position, Vector3 Scale, int BakedRendererIndex)
{
    public bool Equals(TerrainAsset other) => BakedRendererIndex == other.BakedRendererIndex;

    public override int GetHashCode() => BakedRendererIndex;
}

/// <summary>All tiles of a map.</summary>
public sealed record SceneTerrains(IReadOnlyList<TerrainAsset> TerrainAssets)
{
    internal static SceneTerrains Of(GeneratedCity city) =>
        new([
            .. city.Land.Select(
                (tile, i) =>
                    new TerrainAsset(
                        TerrainTile.AddressOf(i),
                        new AlignedBox((tile.Low + tile.High) / 2, (tile.High - tile.Low) / 2),
                        Vector3.Zero,
                        Vector3.One,
                        i
                    )
            ),
        ]);
}
