using System.Text.Json.Serialization;

namespace Movaria.People.Figure;

[JsonConverter(typeof(JsonStringEnumConverter<BodyType>))]
public enum BodyType
{
    Male,
    Female,
}

/// <summary>Proportions of a body. Height is not among them: a person is scaled as a whole when drawn.</summary>
public sealed record BodyShape(BodyType Type)
{
    /// <summary>-1 slender, 0 average, 1 stout.</summary>
    public float Weight { get; init; }

    /// <summary>0 soft, 1 athletic.</summary>
    public float Muscle { get; init; } = .5f;

    internal float Pick(float male, float female) => Type == BodyType.Female ? female : male;
}
