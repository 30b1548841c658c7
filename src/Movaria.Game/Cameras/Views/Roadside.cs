namespace Movaria.Game.Cameras.Views;

/// <summary>Finds a place from which to watch a car pass.</summary>
internal static class Roadside
{
    private const int Tries = 12;
    private const float CrownRadius = 2.5f;
    private const Layers Scenery = Layers.Default | Layers.Roads | Layers.Props;

    /// <summary>By chance, twice as often on the right; if it can, not in a tree and not behind parked cars.</summary>
    public static Vector3 PlaceAheadOf(Transform car, PhysicsModule physics)
    {
        var random = Random.Shared;
        var place = Vector3.Zero;
        for (int i = 0; i < Tries; i++)
        {
            float side = random.Next(3) == 0 ? -1 : 1;
            var abreast = car.Position + car.Forward * random.Next(12, 15);
            place = abreast + car.Right * (random.Next(5, 7) * side) + Vector3.UnitY * random.Next(2, 6);
            bool isInTree = physics.SphereCast(place + Vector3.UnitY * 8, CrownRadius, -Vector3.UnitY, 8 - CrownRadius, Layers.Props, out _);
            if (!isInTree && Sees(car.Position) && Sees(Vector3.Lerp(car.Position, abreast, 0.6f)))
                break;
        }

        return place;

        bool Sees(Vector3 ground)
        {
            var way = place - (ground + Vector3.UnitY * 0.6f);
            return !physics.SphereCast(place - way, 0.3f, Vector3.Normalize(way), way.Length(), Scenery, out _);
        }
    }
}
