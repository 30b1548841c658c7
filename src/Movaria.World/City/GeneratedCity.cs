using Movaria.City.Plan;
using Movaria.City.Signs;
using Movaria.City.Solids;
using Movaria.Rendering.Meshes;

namespace Movaria.City;

/// <summary>A finished city: data only, no graphics, so servers and tests can use it too.</summary>
public sealed record GeneratedCity(
    CityPlan Plan,
    IReadOnlyList<CityChunk> Chunks,
    IReadOnlyList<LandTile> Land,
    IReadOnlyList<PropPlacement> CountryTrees,
    IReadOnlyDictionary<string, PropModel> PropModels,
    SignAtlas Signs,
    CityPlaces Places
)
{
    /// <summary>All that is built or grows, but for the props.</summary>
    public IEnumerable<PackedModel> Surfaces =>
        Chunks
            .SelectMany(chunk => (PackedModel[])[chunk.Ground, chunk.Markings, chunk.Structures, chunk.Buildings])
            .Concat(Land.SelectMany(tile => (PackedModel[])[tile.Surface, tile.Coarse]));
}

/// <summary>What a map has many copies of: street furniture, trees, trains.</summary>
/// <param name="Shape">None for what one drives through or can't reach.</param>
public sealed record PropModel(PackedModel Mesh, PropShape? Shape);
