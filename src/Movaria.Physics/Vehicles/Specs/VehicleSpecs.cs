/*
 * Reads a car's VehicleSpec from JSON: Load takes the category's file from below the program's
 * folder and hands its text to Parse.
 */
using System.Text.Json;

namespace Movaria.Physics.Vehicles.Specs;

public static class VehicleSpecs
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        IncludeFields = true, // vectors keep theirs in fields
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    public static VehicleSpec Load(string category)
    {
        string path = Path.Combine(AppContext.BaseDirectory, "Vehicles", "Specs", category + ".json");
        return Parse(File.ReadAllText(path));
    }

    /// <summary>
    /// Only the JSON literal null gets as far as the FormatException; malformed text, unknown keys
    /// and missing required members already throw a JsonException.
    /// </summary>
    public static VehicleSpec Parse(string json) =>
        JsonSerializer.Deserialize<VehicleSpec>(json, Options) ?? throw new FormatException("An empty vehicle record.");
}
