using Movaria.Traffic.Junctions;

namespace Movaria.Traffic;

public sealed record TrafficOptions
{
    public int Seed { get; init; } = 1;
    public int VehicleCount { get; set; } = 100;

    /// <summary>The most for each kilometre of lane around the focus: few roads don't take the traffic of a whole city.</summary>
    public float? MostPerKilometre { get; init; }

    /// <summary>Old trams that show the town run as well as the usual ones.</summary>
    public bool HasHeritageTrams { get; set; } = true;
    public int WalkerCount { get; set; } = 60;

    /// <summary>New cars appear only beyond this distance from the focus.</summary>
    public float AddDistance { get; set; } = 180;
    public float RemoveDistance { get; set; } = 320;

    /// <summary>People live closer to the focus: farther off nobody could see them.</summary>
    public float WalkerDistance { get; set; } = 150;

    /// <summary>Nothing appears where this holds, except when the streets are first filled.</summary>
    public Func<Vector3, bool> IsInSight { get; set; } = _ => false;

    /// <summary>How welcome, from 0 to 1, a new car is at a distance from the focus.</summary>
    public Func<float, float> ChanceAt { get; set; } = _ => 1;
    public IReadOnlyList<VehicleType> Types { get; init; } = VehicleType.Common;
    public SignalTimes Signals { get; init; } = new();
}
