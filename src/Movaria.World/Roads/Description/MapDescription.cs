using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>
/// The one hand-written source of a map. Streets, houses, signs, lanes, lights, navigation, colliders, spawn points
/// and the map picture are all made from it, so they can't disagree.
/// </summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record MapDescription
{
    public string Name { get; init; } = "";

    /// <summary>Null is a flat town by the sea.</summary>
    public LandShape? Land { get; init; }
    public Sea? Sea { get; init; }
    public SignCustom Signs { get; init; }
    public CityLook Look { get; init; } = new();

    /// <summary>The most cars that a kilometre of lane carries; a city takes as many as find room.</summary>
    public float? Traffic { get; init; }
    public Dictionary<string, RoadKind> Kinds { get; init; } = [];
    public List<RoadNode> Nodes { get; init; } = [];
    public List<Road> Roads { get; init; } = [];

    /// <summary>Written out as nodes and roads before the network is built.</summary>
    public List<Motorway> Motorways { get; init; } = [];
    public List<Railway> Railways { get; init; } = [];
    public List<ElevatedRailway> Elevated { get; init; } = [];
    public List<Tram> Trams { get; init; } = [];
    public List<Herd> Herds { get; init; } = [];
    public List<River> Rivers { get; init; } = [];
    public List<District> Districts { get; init; } = [];

    /// <summary>Blocks with a use of their own; the block around the point gets it.</summary>
    public List<District> Places { get; init; } = [];

    public List<Peak> Skyline { get; init; } = [];
    public List<LandmarkPlace> Landmarks { get; init; } = [];

    /// <summary>Names over the shops by trade: books, clothes, cafe, gallery, flowers, groceries, lobby.</summary>
    public Dictionary<string, string[]> Shops { get; init; } = [];

    /// <summary>Farms, castles and wind turbines in open land.</summary>
    public List<Site> Sites { get; init; } = [];
    public List<ServicePlace> Services { get; init; } = [];

    /// <summary>Holes in the kerbside of streets where cars park, behind orange cones.</summary>
    public List<RoadsidePlace> Roadworks { get; init; } = [];

    /// <summary>Strips for drag races, each to the right of a street as one drives there.</summary>
    public List<RoadsidePlace> Strips { get; init; } = [];

    /// <summary>Where some mistakes don't count in a lesson.</summary>
    public List<RelaxedPlace> Relaxed { get; init; } = [];

    /// <summary>Where a free ride may begin: streets that are worth a first look. The last is a spare.</summary>
    public List<StartPlace> Starts { get; init; } = [];

    /// <summary>For the menus, and for who looks at the map's pictures.</summary>
    public List<MapView> Views { get; init; } = [];

    /// <summary>Places that the game asks for by name.</summary>
    public Dictionary<string, StartPlace> Marks { get; init; } = [];

    /// <summary>Null where nobody races.</summary>
    public RaceTrack? Track { get; init; }
}

/// <summary>Which signs, boards and lines a country uses.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<SignCustom>))]
public enum SignCustom
{
    /// <summary>Yellow lines part directions, boards are green.</summary>
    American,

    /// <summary>All lines are white, boards are blue, limits are round.</summary>
    European,

    /// <summary>As the American ones, but in French.</summary>
    Quebec,
}

/// <summary>The nearest of these names decides how a place is built up.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record District
{
    public string? Name { get; init; }
    public required LandUse Use { get; init; }
    public required float X { get; init; }
    public required float Z { get; init; }
}

[JsonConverter(typeof(JsonStringEnumConverter<LandUse>))]
public enum LandUse
{
    Midtown,
    OldTown,
    Rows,
    Business,
    Suburb,
    Industrial,
    Harbour,
    Park,
    Plaza,
    Mall,
    Hall,
    Water,
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Railway
{
    /// <summary>Points [x, z] on its way. Where it meets a street there is a level crossing.</summary>
    public float[][] Points { get; init; } = [];
}

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record River
{
    /// <summary>Points [x, z] in the middle of the stream.</summary>
    public float[][] Points { get; init; } = [];
    public float Width { get; init; } = 80;
}

[JsonConverter(typeof(JsonStringEnumConverter<ServiceKind>))]
public enum ServiceKind
{
    Fuel,
    Charging,
    Repair,
    Wash,

    /// <summary>No service: here players offer each other their cars.</summary>
    Sale,
}

/// <summary>Somewhere beside a road.</summary>
/// <param name="At">Share (0 to 1) of the road's length.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RoadsidePlace(string Road, float At = .5f, Side Side = Side.Right);

/// <summary>A piece of ground around a point.</summary>
/// <param name="Width">In metres, like the length, which runs in the direction of the turn.</param>
/// <param name="Turn">Degrees clockwise from north.</param>
/// <param name="Penalties">Keys of <c>content/rules/rewards.json</c>.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record RelaxedPlace(float X, float Z, float Width, float Length, string[] Penalties, float Turn = 0);

/// <summary>Animals that graze beside a country road. They cross it to the meadow on the other side.</summary>
/// <param name="Kind">"cow", "sheep" or "deer".</param>
/// <param name="Side">Where they graze at first.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Herd(string Road, string Kind, float At = .5f, Side Side = Side.Right);

/// <summary>A small business beside a road that cars can drive into.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record ServicePlace
{
    public required string Name { get; init; }
    public required ServiceKind Kind { get; init; }
    public required string Road { get; init; }

    /// <summary>Share (0 to 1) of the road's length.</summary>
    public float At { get; init; } = 0.5f;
    public Side Side { get; init; } = Side.Right;
}

/// <summary>A place in the lane by the kerb.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record StartPlace
{
    public required string Road { get; init; }

    /// <summary>On the right one drives the way the road is described, on the left against it.</summary>
    public Side Side { get; init; } = Side.Right;

    /// <summary>Metres from the lane's beginning.</summary>
    public float Along { get; init; } = 18;

    /// <summary>Whether buses and lorries start here, too.</summary>
    public bool Big { get; init; }
}

[JsonConverter(typeof(JsonStringEnumConverter<Side>))]
public enum Side
{
    Right,
    Left,
}
