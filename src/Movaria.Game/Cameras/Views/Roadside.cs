using Movaria.Game.City.Props;

namespace Movaria.Game.Cameras.Views;

/// <summary>Finds a place from which to watch a car pass.</summary>
internal sealed class Roadside(World world, PhysicsModule physics)
{
    private const int Tries = 12;
    private const float CrownRadius = 4.5f,
        CrownHeight = 4.5f;
    private const Layers Scenery = Layers.Default | Layers.Roads | Layers.Props;

    private readonly Vector3[] _crowns =
    [
        .. world.FindAll<DynamicObject>().Where(prop => prop.IsTree).Select(tree => tree.Transform.Position + Vector3.UnitY * CrownHeight),
    ];

    /// <summary>By chance, twice as often on the right, but not in a tree or behind parked cars.</summary>
    public Vector3 PlaceAheadOf(Transform car)
    {
        var random = Chance.Of("roadside camera");
        for (int i = 0; i < Tries; i++)
        {
            float side = random.Next(3) == 0 ? -1 : 1;
            var abreast = car.Position + car.Forward * random.Next(12, 15);
            var place = abreast + car.Right * (random.Next(5, 7) * side) + Vector3.UnitY * random.Next(2, 6);
            if (!IsInCrown(place) && !IsInCrown(Vector3.Lerp(place, car.Position, 0.25f)) && Sees(place, Vector3.Lerp(car.Position, abreast, 0.5f)))
                return place;
        }

        // In a narrow avenue only the road itself is free.
        return car.Position + car.Forward * 13 - car.Right * 3.6f + Vector3.UnitY * 2.6f;

        // Of a tree only the trunk is solid, so no cast finds its leaves.
        bool IsInCrown(Vector3 point)
        {
            foreach (var crown in _crowns)
            {
                if (Vector3.Distance(crown, point) < CrownRadius)
                    return true;
            }

            return false;
        }

        bool Sees(Vector3 place, Vector3 ground)
        {
            var way = place - (ground + Vector3.UnitY * 0.6f);
            return !physics.SphereCast(place - way, 0.3f, Vector3.Normalize(way), way.Length(), Scenery, out _);
        }
    }
}
