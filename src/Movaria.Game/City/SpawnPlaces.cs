using Movaria.City;
using Movaria.Game.City.Respawn;

namespace Movaria.Game.City;

/// <summary>Creates the map's spawn points in its scene, for the <see cref="SpawningSystem"/> to choose from.</summary>
internal static class SpawnPlaces
{
    public static void Furnish(SceneObject root, GeneratedCity city)
    {
        root.Add(new SpawningSystem { SpawningPoints = Points(city.Places.Starts), SpawningPointsBig = Points(city.Places.BigStarts) });

        List<Transform> Points(IEnumerable<Stand> stands) => [.. stands.Select(Point)];

        Transform Point(Stand stand)
        {
            var point = root.AddChild(stand.Road.Description.Id);
            point.Tag = Tag.SpawnPoint;
            point.Transform.Pose = stand.Pose;
            return point.Transform;
        }
    }
}
