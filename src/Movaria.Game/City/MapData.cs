using Movaria.City;
using Movaria.Physics.Meshes;
using Movaria.Traffic.Drawing;

namespace Movaria.Game.City;

/// <summary>All that is worked out from a map's description before anything is shown. Nobody changes it.</summary>
public sealed record MapData(
    GeneratedCity City,
    StaticMeshDefinition Ground,
    StaticMeshDefinition Houses,
    StaticMeshDefinition Overhangs,
    VehiclePool Pool,
    IReadOnlyList<StreetCar> Cars,
    IReadOnlyList<MapPart> Parts
)
{
    public T Part<T>()
        where T : MapPart => Parts.OfType<T>().First();
}
