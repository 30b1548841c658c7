using Movaria.Traffic;

namespace Movaria.Plays.Driving;

/// <summary>How the scripted driver drives. As it comes, an examiner finds nothing; switch something off to make a mistake.</summary>
internal sealed record DrivingStyle
{
    /// <summary>Share of the speed limit.</summary>
    public float Pace { get; init; } = 0.93f;

    /// <summary>In km/h, also where there is no limit.</summary>
    public float TopSpeed { get; init; } = 130;

    /// <summary>Sideways in bends, in m/s².</summary>
    public float Cornering { get; init; } = 2.6f;

    /// <summary>In m/s².</summary>
    public float Acceleration { get; init; } = 2.4f;

    /// <summary>In m/s², for what it sees in time.</summary>
    public float Braking { get; init; } = 2.2f;

    /// <summary>Metres that it drifts to either side of its line, as people do.</summary>
    public float Wander { get; init; }

    /// <summary>A little left of it, where a road has one lane each way.</summary>
    public bool KeepsToTheMiddle { get; init; }

    /// <summary>Metres that it rolls into a road before it keeps to a lower limit.</summary>
    public float LateForLimits { get; init; }

    /// <summary>Where its nose comes to a halt at a light or sign: metres over the line.</summary>
    public float OverLine { get; init; } = -1;

    /// <summary>Red lights and stop signs.</summary>
    public bool HeedsSigns { get; init; } = true;

    /// <summary>How long it stands at a stop sign.</summary>
    public float StopSeconds { get; init; } = 3.2f;

    /// <summary>Cars and people ahead, and right of way.</summary>
    public bool MindsOthers { get; init; } = true;

    /// <summary>To whom it gives way at junctions, if they go first there.</summary>
    public Func<Vehicle, bool> LetsPass { get; init; } = _ => true;

    public bool Indicates { get; init; } = true;

    /// <summary>Otherwise it leaves the end of the course at speed.</summary>
    public bool StopsAtEnd { get; init; } = true;
}
