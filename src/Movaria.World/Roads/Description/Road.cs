using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>How a road is drawn and furnished.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<RoadStyle>))]
public enum RoadStyle
{
    Street,
    Lane,
    Residential,
    Works,
    Boulevard,
    Avenue,
    Highway,
    Ramp,
    Ring,

    /// <summary>A paved road through open land.</summary>
    Country,

    /// <summary>An unpaved one: no lines, no signs.</summary>
    Track,

    /// <summary>For races: wide, smooth, with painted kerbs in its bends.</summary>
    Circuit,
}

/// <summary>What a road ends with at its sides.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<RoadEdge>))]
public enum RoadEdge
{
    /// <summary>A pavement behind a kerb.</summary>
    Kerb,

    /// <summary>A concrete wall; the road stands on its own structure.</summary>
    Barrier,

    /// <summary>Gravel and grass, level with the land.</summary>
    Verge,

    /// <summary>A verge behind steel rails.</summary>
    GuardRail,

    /// <summary>A concrete wall with a high fence, on the land.</summary>
    Wall,
}

[JsonConverter(typeof(JsonStringEnumConverter<Paving>))]
public enum Paving
{
    Asphalt,

    /// <summary>New asphalt, black and smooth.</summary>
    Fresh,
    Concrete,
    Gravel,
    Dirt,
}

/// <summary>Cross-section and manners of all roads of one kind; a road may override lanes and speed. Metres and km/h.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RoadKind
{
    public RoadStyle Style { get; init; }

    /// <summary>Lanes along the road and against it; [n, 0] is a one-way road.</summary>
    public int[] Lanes { get; init; } = [1, 1];
    public float LaneWidth { get; init; } = 3.3f;
    public float Speed { get; init; } = 50;

    /// <summary>Null takes what is usual for the style: kerbs in town, barriers on motorways, verges in the country.</summary>
    public RoadEdge? Edge { get; init; }
    public Paving Paving { get; init; }

    /// <summary>Width of the strip between the two directions.</summary>
    public float Median { get; init; }

    /// <summary>Between the outer lane and the kerb: a gutter, a shoulder, or parking bays from 2 m on.</summary>
    public float Margin { get; init; } = 0.4f;

    /// <summary>Pavement width on each side; 0 means no pedestrians.</summary>
    public float Pavement { get; init; } = 3;

    /// <summary>Level ground on both sides of a race track, up to its rails.</summary>
    public float RunOff { get; init; }

    /// <summary>Radius of the kerb at street corners.</summary>
    public float Corner { get; init; } = 6;

    /// <summary>Decides who has priority where roads of different rank meet: the higher rank goes first.</summary>
    public int Rank { get; init; } = 1;

    /// <summary>How strongly traffic prefers this road when it wanders; 0 keeps it free of traffic, as a race track.</summary>
    public float Attraction { get; init; } = 1;

    /// <summary>Radius of the kerb between two roads that meet at an angle. Pointed corners are cut closer, or they would swallow the street.</summary>
    public static float CornerBetween(RoadKind a, RoadKind b, float radians)
    {
        var usual = MathF.Min(a.Corner, b.Corner);
        return radians > 1.2f ? usual : MathF.Min(usual, MathF.Max(a.Pavement, b.Pavement) + 0.6f);
    }

    public bool HasParking => Margin >= 2 && !IsMotorway && !IsOpen;

    public bool IsMotorway => Style is RoadStyle.Highway or RoadStyle.Ramp;

    /// <summary>Lies on the land and has a verge in place of kerbs or barriers.</summary>
    public bool IsOpen =>
        Edge is { } edge
            ? edge is RoadEdge.Verge or RoadEdge.GuardRail or RoadEdge.Wall
            : Style is RoadStyle.Country or RoadStyle.Track or RoadStyle.Circuit;
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RoadNode
{
    public required string Id { get; init; }
    public required float X { get; init; }
    public required float Z { get; init; }

    /// <summary>Metres above the ground.</summary>
    public float Y { get; init; }
    public JunctionControl Control { get; init; } = JunctionControl.Yield;

    /// <summary>Radius of a roundabout: the inner edge of its lanes.</summary>
    public float Radius { get; init; } = 16;

    /// <summary>Of a roundabout.</summary>
    public int Lanes { get; init; } = 1;

    /// <summary>The kind of landmark on the island; without one it is planted.</summary>
    public string? Landmark { get; init; }

    /// <summary>Degrees clockwise from north that the landmark's front looks to.</summary>
    public float Turn { get; init; } = 180;
}

[JsonConverter(typeof(JsonStringEnumConverter<JunctionControl>))]
public enum JunctionControl
{
    /// <summary>Lower-ranked roads yield; equal roads give way to the right.</summary>
    Yield,

    /// <summary>Like <see cref="Yield"/>, but lower-ranked roads must halt first.</summary>
    Stop,

    /// <summary>Everybody halts; first come, first served.</summary>
    AllWayStop,
    Lights,
    Roundabout,
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Road
{
    public required string Id { get; init; }
    public string? Name { get; init; }
    public required string From { get; init; }
    public required string To { get; init; }
    public required string Kind { get; init; }
    public int[]? Lanes { get; init; }
    public float? Speed { get; init; }

    /// <summary>Everybody may drive as fast as he likes; the traffic keeps to the usual speed.</summary>
    public bool NoLimit { get; init; }

    /// <summary>Points [x, z] or [x, z, y] that the road passes on its way; y counts from the ground.</summary>
    public float[][] Via { get; init; } = [];

    /// <summary>Pedestrian crossings away from junctions, as shares (0 to 1) of the road's length.</summary>
    public float[] Crossings { get; init; } = [];

    /// <summary>A country road between two rows of trees.</summary>
    public bool Trees { get; init; }

    /// <summary>Laid with cobbles.</summary>
    public bool Cobbled { get; init; }

    /// <summary>From where to where (shares of the length) a one-way road leans into its bend, and by how many degrees.</summary>
    public float[]? Bank { get; init; }

    /// <summary>Leads over water.</summary>
    public bool Bridge { get; init; }

    /// <summary>Its bridge is one of red steel whose halves can be raised for ships.</summary>
    public bool Lifting { get; init; }

    /// <summary>From where to where (shares of the length) the road runs under cover.</summary>
    public float[]? Tunnel { get; init; }

    /// <summary>From where to where the deck hangs from pylons.</summary>
    public float[]? Span { get; init; }
}
