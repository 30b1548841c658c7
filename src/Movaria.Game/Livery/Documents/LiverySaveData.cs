using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using SkiaSharp;

namespace Movaria.Game.Livery.Documents;

/// <summary>
/// A livery as it is stored and sent to others: compact JSON that leaves out every value that is zero, false or absent.
/// The same livery always gives the same text.
/// </summary>
public sealed class LiverySaveData
{
    public const string CurrentVersion = "2.1";

    /// <summary>More can't be placed; what a stored livery has beyond it is left out.</summary>
    public const int MostLayers = 1_000;

    public const int LongestText = 200;

    /// <summary>
    /// The most letters in all texts on a car. Each one costs time and memory, and another player's changed game could send
    /// any number.
    /// </summary>
    public const int MostLetters = 10_000;

    /// <summary>A full livery takes a third of this, and with the longest texts two thirds.</summary>
    public const int LongestJson = 1 << 20;

    internal const float MinScaleMagnitude = 0.001f,
        MaxScaleMagnitude = 1000;

    private static readonly JsonSerializerOptions Settings = new()
    {
        IncludeFields = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        AllowDuplicateProperties = false,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new RoundedFloatConverter(), new OptionalFloatConverter() },
    };

    [JsonPropertyName("v")]
    public string version = CurrentVersion;

    /// <summary>The bottom one first.</summary>
    [JsonPropertyName("l")]
    public List<LayerSaveData> layers = [];

    [JsonPropertyName("br")]
    public float bodyColorR;

    [JsonPropertyName("bg")]
    public float bodyColorG;

    [JsonPropertyName("bb")]
    public float bodyColorB;

    [JsonPropertyName("ba")]
    public float bodyColorA;

    /// <summary>Null leaves the decals as they come.</summary>
    [JsonPropertyName("dm")]
    public float? decalMetallic;

    [JsonPropertyName("ds")]
    public float? decalSmoothness;

    public static JsonSerializerOptions GetSettings() => Settings;

    public void SetBodyColor(SKColorF color) =>
        (bodyColorR, bodyColorG, bodyColorB, bodyColorA) = (Round(color.Red), Round(color.Green), Round(color.Blue), Round(color.Alpha));

    public SKColorF GetBodyColor() => new(bodyColorR, bodyColorG, bodyColorB, bodyColorA);

    public void SetDecalMaterial(float metallic, float smoothness) => (decalMetallic, decalSmoothness) = (Round(metallic), Round(smoothness));

    public string ToJson() => JsonSerializer.Serialize(this, Settings);

    /// <summary>Null for an empty text. Throws <see cref="JsonException"/> for one that is no livery.</summary>
    public static LiverySaveData? FromJson(string? json, Log log)
    {
        if (string.IsNullOrWhiteSpace(json))
            return null;
        if (json.Length > LongestJson)
            throw new JsonException($"A livery of {json.Length:N0} letters is too long");

        json = LiverySanitizer.SanitizeJson(json, log, out bool wasSanitized, out int dropped);
        if (dropped > 0)
            log.Warning($"LiverySaveData: Sanitized persisted livery JSON before load and dropped {dropped} malformed layer entries.");
        else if (wasSanitized)
            log.Warning("LiverySaveData: Sanitized persisted livery JSON before load.");
        return JsonSerializer.Deserialize<LiverySaveData>(json, Settings);
    }

    /// <summary>To four decimals, ties to even.</summary>
    internal static float Round(float value) => (float)Math.Round((double)value, 4);
}
