using System.Text.Json.Serialization;

namespace Movaria.Roads.Description;

/// <summary>Something large that stands alone in open land.</summary>
/// <param name="Turn">Degrees clockwise from north that its front looks to.</param>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record Site(SiteKind Kind, float X, float Z, float Turn = 0);

[JsonConverter(typeof(JsonStringEnumConverter<SiteKind>))]
public enum SiteKind
{
    WindTurbine,
    Castle,
    Church,
    Barn,
    FarmHouse,
    Silo,
    WaterTower,
}
