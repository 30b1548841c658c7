using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>Hills and valleys of a map. All heights and lengths in metres; roads follow them by themselves.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record LandShape
{
    /// <summary>Another number gives the same kind of land, but other hills and trees.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>What grows on it, and what its soil looks like.</summary>
    public LandCover Cover { get; init; }

    /// <summary>Height of rivers, lakes and the sea.</summary>
    public float Water { get; init; } = -20;

    /// <summary>Long waves that the roads go up and down with.</summary>
    public List<Swell> Swells { get; init; } = [];

    /// <summary>Single hills and hollows that the roads climb, too.</summary>
    public List<Hill> Hills { get; init; } = [];

    /// <summary>Level ground for towns, car parks and straights. Junctions level theirs by themselves.</summary>
    public List<LevelGround> Levels { get; init; } = [];

    /// <summary>Meadows in the woods, over which one sees far.</summary>
    public List<Clearing> Clearings { get; init; } = [];

    /// <summary>Height of the small unevenness away from roads.</summary>
    public float Rough { get; init; } = 1.5f;

    /// <summary>What rises where no road is near.</summary>
    public Heights? Mountains { get; init; }
}

[JsonConverter(typeof(JsonStringEnumConverter<LandCover>))]
public enum LandCover
{
    /// <summary>Green meadows and leafy woods.</summary>
    Meadow,

    /// <summary>A patchwork of crops in flower, hedges and small woods.</summary>
    Fields,

    /// <summary>Golden grass and tall maize, few trees.</summary>
    Prairie,

    /// <summary>Dark spruce up to bare rock and snow.</summary>
    Alpine,

    /// <summary>Red soil, rock and cacti.</summary>
    Desert,

    /// <summary>Short turf over white chalk, and palms.</summary>
    Coast,

    /// <summary>Birches close together, ferns and mossy rock.</summary>
    Birches,

    /// <summary>Ochre soil, dry grass and umbrella pines.</summary>
    Dry,

    /// <summary>Woods in scarlet and gold.</summary>
    Autumn,

    /// <summary>Concrete on which nothing grows.</summary>
    Quay,
}

/// <param name="Length">From one crest to the next.</param>
/// <param name="Height">From valley to crest. Below a thirtieth of the length no road gets steeper than about 12 %.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Swell(float Length, float Height);

/// <param name="Radius">Where it begins to rise.</param>
/// <param name="Height">Below zero it is a hollow.</param>
/// <param name="Top">Share of the radius that is flat on top: 0 for a round hill, 0.8 for a mesa.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Hill(float X, float Z, float Radius, float Height, float Top = 0);

/// <param name="Fade">Metres beyond the radius until the land is its own again.</param>
/// <param name="Y">Null takes the height that the land has in the middle.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record LevelGround(float X, float Z, float Radius, float Fade = 120, float? Y = null);

[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Clearing(float X, float Z, float Radius);

/// <param name="From">Metres from the nearest road at which they begin.</param>
/// <param name="Full">Metres from the nearest road at which they reach their height.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Heights(float Height, float From = 150, float Full = 900);
