namespace Movaria.Traffic;

/// <summary>Something the traffic must not hit but doesn't steer: the player's car, a wreck, a thing on the road. Update it each frame.</summary>
public sealed class Obstacle
{
    public Vector3 Position { get; set; }
    public Vector3 Heading { get; set; } = Vector3.UnitZ;

    /// <summary>Along the heading.</summary>
    public float Speed { get; set; }
    public float Length { get; set; } = 4.5f;
    public float Width { get; set; } = 1.9f;

    /// <summary>Drivers sound the horn at a player who blocks them.</summary>
    public bool IsPlayer { get; set; }
}
