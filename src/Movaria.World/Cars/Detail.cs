namespace Movaria.Cars;

/// <summary>How finely a car is made, finest first.</summary>
public enum Detail
{
    /// <summary>The player's car.</summary>
    Full,

    /// <summary>A car of the street that the player stands beside: all that shows from a few steps away.</summary>
    Near,

    /// <summary>Down the street: a smooth shell with windows and lamps.</summary>
    Traffic,

    /// <summary>A shape with dark windows.</summary>
    Far,
}
