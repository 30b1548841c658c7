using System.Text.Json.Serialization;
using Movaria.Rendering;

namespace Movaria.Roads.Description;

/// <summary>What the towns of a country look like. Whatever is left out is as in the first city.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record CityLook
{
    /// <summary>Colours as "RRGGBB" by what they paint: oldTown, rows, brick, concrete, stone, glass, suburb, roof, roofDark.</summary>
    public Dictionary<string, string[]> Colours { get; init; } = [];

    /// <summary>What the houses of villages and suburbs are built of.</summary>
    public HouseStyle Houses { get; init; }

    /// <summary>Names of fronts for blocks of flats and for towers. Who is named twice is built twice as often.</summary>
    public string[] Flats { get; init; } = ["brick", "loft", "painted", "deco", "grid", "band"];
    public string[] Towers { get; init; } = ["glass", "deco", "crowned", "grid", "stone", "band"];

    /// <summary>Fewest and most storeys of flats above their ground floor, away from the business district.</summary>
    public int[] FlatStoreys { get; init; } = [2, 5];

    /// <summary>Row houses have a curved iron stair to the upper flat.</summary>
    public bool OutsideStairs { get; init; }

    /// <summary>Cloth over the lanes, in place of strings of lights.</summary>
    public bool Sunshades { get; init; }

    /// <summary>Frost has broken holes into the streets.</summary>
    public bool Potholes { get; init; }

    /// <summary>Each street is planted with one of these.</summary>
    public TreeKind[] Trees { get; init; } = [TreeKind.Lime, TreeKind.Poplar, TreeKind.Maple];

    /// <summary>Stands in squares, on boulevards and between carriageways.</summary>
    public TreeKind Ornament { get; init; } = TreeKind.Cherry;
}

[JsonConverter(typeof(JsonStringEnumConverter<HouseStyle>))]
public enum HouseStyle
{
    Plastered,

    /// <summary>Dark beams under steep roofs.</summary>
    HalfTimbered,

    /// <summary>Boards, with white porches.</summary>
    Wooden,
}

/// <summary>The numbers are those of the models.</summary>
[JsonConverter(typeof(JsonStringEnumConverter<TreeKind>))]
public enum TreeKind
{
    Lime,
    Poplar,
    Maple,
    Cherry,
    Spruce,
    Cactus,
    Pine,
    Birch,
    Palm,
    UmbrellaPine,
    RedMaple,
    GoldMaple,
    Olive,
}

/// <summary>Where the towers of downtown are highest; the skyline falls off from there.</summary>
/// <param name="Radius">Metres at which a third of the height is left.</param>
/// <param name="Storeys">Of the highest tower.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Peak(float X, float Z, float Radius = 150, int Storeys = 30);

/// <summary>Open water beyond a straight coast.</summary>
/// <param name="Towards">Degrees clockwise from north, as seen from the middle of the map.</param>
/// <param name="From">Metres from the middle of the map to the shore.</param>
/// <param name="Cliffs">The land ends steeply; otherwise there is a beach.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Sea(float Towards, float From, bool Cliffs = false)
{
    /// <summary>Metres from the shore, which is no ruler's line; below zero in the water.</summary>
    public float Inland(Vector2 p)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Towards));
        var along = sin * p.Y - cos * p.X;
        return From - sin * p.X - cos * p.Y - 46 * MathF.Sin(along / 310) - 120 * Easing.Smooth(700, 1500, MathF.Abs(along));
    }
}

/// <summary>A building or monument by which people find the way. Its kind is the name of a class in the folder Landmarks.</summary>
/// <param name="Turn">Degrees clockwise from north that its front looks to.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record LandmarkPlace(string Kind, float X, float Z, float Turn = 0);
