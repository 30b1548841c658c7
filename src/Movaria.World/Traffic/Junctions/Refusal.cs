namespace Movaria.Traffic.Junctions;

/// <summary>What keeps a car waiting at a junction.</summary>
public enum Refusal
{
    None,
    Sign,
    NoRoomBehind,

    /// <summary>The player or a wreck is in the way, or about to be.</summary>
    Blocked,
    People,
    RightOfWay,
    JunctionTaken,
}
