using Movaria.Rendering.Materials.Standard;

namespace Movaria.Rendering.Materials;

/// <summary>The materials every part of the game may name in a mesh.</summary>
public static class StandardMaterials
{
    public static IEnumerable<Material> All => [.. VehicleMaterials.All, .. StreetMaterials.All, .. BuildingMaterials.All, .. NatureMaterials.All];
}
