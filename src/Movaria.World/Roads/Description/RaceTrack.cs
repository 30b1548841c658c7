using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>Makes a map a race track: where its laps begin and end, and what its edges look like.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RaceTrack
{
    /// <summary>The road with the start line. The first of the map's starts is the grid, some metres before it.</summary>
    public required string Road { get; init; }

    /// <summary>Metres from the road's beginning to the start line.</summary>
    public required float Line { get; init; }

    /// <summary>Colours "RRGGBB" by turns.</summary>
    public string[] Kerbs { get; init; } = ["C41E17", "F2F0EA"];

    /// <summary>Raked gravel outside the bends, which stops a car, and before the stands; otherwise there is grass.</summary>
    public bool HasSand { get; init; }

    /// <summary>Names and hearts on the asphalt, by those who watch.</summary>
    public bool IsPainted { get; init; }

    /// <summary>Containers are stacked behind its walls, and masts light it by night.</summary>
    public bool IsInPort { get; init; }

    public List<Grandstand> Stands { get; init; } = [];
}

/// <summary>Rows of spectators beside a race track, looking at it.</summary>
/// <param name="Along">Metres from the road's beginning to its middle.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Grandstand(string Road, float Along, Side Side = Side.Right);
