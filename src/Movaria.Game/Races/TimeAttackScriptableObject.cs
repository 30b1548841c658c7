using System.Collections.Immutable;
using System.Text.Json.Serialization;
using Movaria.Game.Cars;

namespace Movaria.Game.Races;

/// <summary>How fast a lap of one track must be for three stars. Each track has its file in <c>content/races</c>.</summary>
public sealed record TimeAttackScriptableObject(ImmutableArray<TimeAttackScriptableObject.Entry> ReferenceTimings)
{
    public static string AddressOf(string map) => $"races/{map}";

    /// <returns>Seconds; 0 for a category without a time.</returns>
    public double GetReferenceTiming(CarCategory category) => ReferenceTimings.FirstOrDefault(entry => entry.Category == category)?.Seconds ?? 0;

    /// <param name="Seconds">For one lap.</param>
    public sealed record Entry([property: JsonConverter(typeof(JsonStringEnumConverter<CarCategory>))] CarCategory Category, double Seconds);
}
