using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>Two carriageways along one line, with their exits. Everything else about them follows.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Motorway
{
    public required string Id { get; init; }
    public string? Name { get; init; }

    /// <summary>Of the carriageway that runs against the line; without it both have one name, and no lesson can tell them apart.</summary>
    public string? NameBack { get; init; }

    /// <summary>One-way kinds of the carriageways and the ramps.</summary>
    public required string Kind { get; init; }
    public required string Ramp { get; init; }

    /// <summary>Points [x, z] of a closed line between the carriageways. Keep 300 m to the next exit, and radii of 350 m or more.</summary>
    public required float[][] Points { get; init; }

    /// <summary>Metres between the inner edges of the carriageways.</summary>
    public float Median { get; init; } = 5;
    public List<Exit> Exits { get; init; } = [];

    /// <summary>Stretches under a mountain and over a valley.</summary>
    public List<Stretch> Tunnels { get; init; } = [];
    public List<Stretch> Viaducts { get; init; } = [];

    /// <summary>Without a speed limit are all carriageways, from one exit, tunnel or viaduct to the next, whose middle lies on such a stretch.</summary>
    public List<Stretch> Unlimited { get; init; } = [];

    /// <summary>Where the line crosses itself, once; null where it doesn't.</summary>
    public Interchange? Interchange { get; init; }
}

/// <summary>
/// Ramps on four levels lead from each carriageway to both that cross it. The line must be straight and its ground level for
/// 750 m around the crossing, which must be square.
/// </summary>
/// <param name="Towards">What the boards say for the four ways out: along the line, then against it, on the lower and on the upper road.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Interchange(string[] Towards);

/// <summary>
/// A bridge over the motorway at the place nearest to the point, and a roundabout at each end of it. Other roads join these
/// as the nodes "id.right" and "id.left", seen along the motorway's line.
/// </summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Exit
{
    public required string Id { get; init; }

    /// <summary>On the boards.</summary>
    public required string Name { get; init; }
    public required float X { get; init; }
    public required float Z { get; init; }

    /// <summary>The kind of the road over the bridge.</summary>
    public required string Bridge { get; init; }
}

/// <summary>From the place nearest to one point to that nearest to another, along the line.</summary>
/// <param name="From">[x, z].</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Stretch(float[] From, float[] To);
