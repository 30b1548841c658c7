namespace Movaria.Traffic.Junctions;

/// <summary>What keeps a car waiting at a junction.</summary>
public enum Refusal
{
    None,
    Sign,
    NoRoomBehind,
    People,
    RightOfWay,
    JunctionTaken,
}
