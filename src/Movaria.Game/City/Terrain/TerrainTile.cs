using System.Globalization;
using Movaria.City.Drawing;

namespace Movaria.Game.City.Terrain;

/// <summary>A tile of the land in all its detail, for as long as somebody holds it.</summary>
public sealed class TerrainTile : IDisposable
{
    private const string Folder = "terrains/";

    private readonly CityScene _scene;
    private readonly int _index;

    private TerrainTile(CityScene scene, int index)
    {
        (_scene, _index) = (scene, index);
        scene.ShowLand(index, isNear: true);
    }

    public void Dispose() => _scene.ShowLand(_index, isNear: false);

    internal static string AddressOf(int index) => Folder + index;

    internal static TerrainTile Load(string address) =>
        new(CityMap.Instance.Scene, int.Parse(address.AsSpan(Folder.Length), CultureInfo.InvariantCulture));
}
