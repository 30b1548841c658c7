namespace Movaria.Traffic;

/// <summary>What makes one driver differ from the next.</summary>
/// <param name="Pace">Wanted speed as a share of the limit.</param>
/// <param name="Headway">Seconds kept to the car ahead.</param>
/// <param name="Courtesy">How much a lane change minds the car behind: 0 not at all, 1 as much as oneself.</param>
public readonly record struct DriverStyle(float Pace, float Headway, float Courtesy)
{
    public static DriverStyle Draw(ref Dice dice) => new(dice.Between(0.9f, 1.06f), dice.Between(0.9f, 1.5f), dice.Between(0.1f, 0.5f));
}
