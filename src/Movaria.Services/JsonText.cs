using System.Text.Json;
using System.Text.Json.Serialization;

namespace Movaria.Services;

/// <summary>
/// Any JSON, kept as the text it came as. Read into objects, a player's save of three million bytes would take a hundred.
/// </summary>
[JsonConverter(typeof(Converter))]
internal sealed record JsonText(string Text)
{
    internal sealed class Converter : JsonConverter<JsonText>
    {
        public override JsonText Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            using JsonDocument document = JsonDocument.ParseValue(ref reader);
            return new JsonText(document.RootElement.GetRawText());
        }

        public override void Write(Utf8JsonWriter writer, JsonText value, JsonSerializerOptions options) =>
            writer.WriteRawValue(value.Text, skipInputValidation: true);
    }
}
