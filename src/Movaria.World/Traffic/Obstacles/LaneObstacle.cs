namespace Movaria.Traffic.Obstacles;

/// <summary>The stretch of a lane that something outside its row of cars covers: the player, a wreck, a car that overtakes.</summary>
/// <param name="Left">Its left edge, from the lane's middle; positive is to the right.</param>
/// <param name="Facing">The cosine between its heading and the lane's.</param>
/// <param name="Bend">One over the lane's radius there.</param>
internal readonly record struct LaneObstacle(Obstacle Source, float Rear, float Front, float Left, float Right, float Facing, float Bend)
{
    /// <summary>Along the lane; negative when it comes towards the lane's cars.</summary>
    public float Speed => Source.Speed * Facing;

    /// <summary>It stands across the lane or against it, and so may be waiting for the very car that waits for it.</summary>
    public bool IsConfronting => Source.IsPlayer && Facing < 0.7f;

    /// <summary>What a vehicle needs to either side of its line: in a bend its middle cuts the corner and its nose swings out.</summary>
    public static float Sweep(float width, float length, float bend) => width / 2 + 0.25f + MathF.Min(1.1f, length * length * bend / 12);

    public bool Blocks(Vehicle vehicle) => MathF.Max(Left, -Right) < Sweep(vehicle.Type.Width, vehicle.Length, Bend);

    /// <summary>Kept on top of the usual gap: to steer around what stands, and for a player to get by who doesn't follow the lane.</summary>
    public float RoomFor(Vehicle vehicle) =>
        !Source.IsStanding || Source.IsTraffic ? 0
        : IsConfronting ? 7
        : 2.4f + vehicle.Length / 4;
}
