using Movaria.Roads.Network;

namespace Movaria.Traffic;

/// <summary>Something the traffic must not hit but doesn't steer: the player's car, a wreck, a thing on the road. Update it each frame.</summary>
public sealed class Obstacle
{
    public Vector3 Position { get; set; }
    public Vector3 Heading { get; set; } = Vector3.UnitZ;

    /// <summary>Along the heading.</summary>
    public float Speed { get; set; }

    /// <summary>Radians a second by which it turns to the right.</summary>
    public float YawRate { get; set; }
    public float Length { get; set; } = 4.5f;
    public float Width { get; set; } = 1.9f;

    /// <summary>Drivers make room for a player, and sound the horn at one who blocks them.</summary>
    public bool IsPlayer { get; set; }

    /// <summary>It isn't there yet: who is too near to stop for it drives through.</summary>
    public bool IsExpected { get; set; }

    /// <summary>Who signals towards the lane beside him is let in.</summary>
    public Indicator Indicator { get; set; }

    public Outline Outline => new(Position, Heading, Length, Width);

    /// <summary>One of the traffic's own cars, outside its lane for a moment.</summary>
    internal bool IsTraffic { get; init; }

    internal bool IsStanding => MathF.Abs(Speed) < 0.5f;
}
