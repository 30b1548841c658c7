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
