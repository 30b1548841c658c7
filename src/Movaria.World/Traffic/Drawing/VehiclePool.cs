namespace Movaria.Traffic.Drawing;

/// <summary>Which cars of the catalogue drive and park on a map.</summary>
public sealed record VehiclePool
{
    public IReadOnlyList<PoolEntry> Cars { get; init; } = [];

    /// <summary>Half of the real cars are grey, white or black, whatever colours their makers show in the brochure.</summary>
    public IReadOnlyList<string> QuietColours { get; init; } = [];
}

public sealed record PoolEntry
{
    public required string Car { get; init; }

    /// <summary>Of the traffic, relative to the other entries.</summary>
    public float Share { get; init; } = 1;

    /// <summary>The colour of a service, such as the taxis', and the share of these cars that wear it.</summary>
    public string? ServiceColour { get; init; }
    public float ServiceShare { get; init; }
}
