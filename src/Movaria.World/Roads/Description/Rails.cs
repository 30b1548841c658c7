using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>A tram that goes round in the streets, always in the lane nearest to their middle.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Tram
{
    /// <summary>Ids of the roads in the order in which it drives on them; after the last comes the first again.</summary>
    public string[] Roads { get; init; } = [];
    public List<TramStop> Stops { get; init; } = [];
}

/// <param name="At">Share (0 to 1) of the road's length, as the tram drives.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record TramStop(string Road, float At = .5f);

/// <summary>Two tracks on steel columns above the streets.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record ElevatedRailway
{
    /// <summary>Points [x, z] of a closed line along the middle of streets; its corners become bends.</summary>
    public float[][] Points { get; init; } = [];

    /// <summary>Points [x, z] on the line where platforms lie beside the tracks.</summary>
    public float[][] Stations { get; init; } = [];
}
