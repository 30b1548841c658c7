using System.Text.Json.Serialization;
using Movaria.Cars.Design;
using Movaria.Physics.Vehicles.Towing;

namespace Movaria.Cars.Trailers;

public enum TrailerForm
{
    /// <summary>Small, with one axle and a hard lid.</summary>
    Box,

    /// <summary>Low, with two tracks for the wheels of a car.</summary>
    CarCarrier,

    /// <summary>For lorries that carry nothing themselves.</summary>
    SemiTrailer,
}

/// <summary>A file of <c>content/cars/trailers</c>. The shape is drawn to the measures that the physics has.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record TrailerDesign
{
    [JsonConverter(typeof(JsonStringEnumConverter<TrailerForm>))]
    public TrailerForm Form { get; init; }

    public PaintChoice[] Colours { get; init; } = [new()];

    public required TrailerSpec Spec { get; init; }

    /// <summary>Where a car on it stands; only car carriers have a deck.</summary>
    public Vector3? Deck => Form == TrailerForm.CarCarrier ? new Vector3(0, Spec.FloorHeight + TrailerBuilder.DeckHeight, Spec.BodyOffset) : null;
}
