using Movaria.Traffic.Junctions;

namespace Movaria.Traffic;

public sealed record TrafficOptions
{
    public ulong Seed { get; init; } = 1;
    public int VehicleCount { get; set; } = 100;
    public int WalkerCount { get; set; } = 60;

    /// <summary>New cars appear only beyond this distance from the focus, where they can't be seen popping up.</summary>
    public float AddDistance { get; set; } = 180;
    public float RemoveDistance { get; set; } = 320;

    /// <summary>People live closer to the focus: farther off nobody could see them.</summary>
    public float WalkerDistance { get; set; } = 150;
    public IReadOnlyList<VehicleType> Types { get; init; } = VehicleType.Common;
    public SignalTimes Signals { get; init; } = new();
}
