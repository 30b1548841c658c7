using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Movaria.Game.Livery.Documents;

/// <summary>Writes numbers with four decimals at most, and what is no number as 0.</summary>
internal sealed class RoundedFloatConverter : JsonConverter<float>
{
    public override bool HandleNull => true;

    public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.Null ? 0 : reader.GetSingle();

    public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options)
    {
        float rounded = float.IsFinite(value) ? LiverySaveData.Round(value) : 0;
        writer.WriteNumberValue(rounded == 0 ? 0 : rounded); // never "-0"
    }
}

/// <summary>The same for values that may be missing: what is no number is null, and a whole one is written as 1.0.</summary>
internal sealed class OptionalFloatConverter : JsonConverter<float?>
{
    public override float? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetSingle();

    public override void Write(Utf8JsonWriter writer, float? value, JsonSerializerOptions options)
    {
        if (value is { } number && float.IsFinite(number))
            writer.WriteRawValue((LiverySaveData.Round(number) + 0f).ToString("0.0###", CultureInfo.InvariantCulture)); // never "-0"
        else
            writer.WriteNullValue();
    }
}
