using System.ComponentModel.DataAnnotations;
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Movaria.Engine.Files;

/// <summary>
/// Brings numbers from a file into the range that their member states with <c>[Range]</c>, also those in its list or
/// dictionary. What is no number, and with <c>[EnumDataType]</c> what stands for no value, leaves the default.
/// </summary>
internal static class NumberRanges
{
    public static void Apply(JsonTypeInfo type)
    {
        foreach (var member in type.Properties)
        {
            if (member is not { Set: { } set, AttributeProvider: MemberInfo declaration })
                continue;

            if (declaration.GetCustomAttribute<RangeAttribute>() is { } range)
            {
                var (least, most) = (Convert.ToDouble(range.Minimum), Convert.ToDouble(range.Maximum));
                if (member.PropertyType == typeof(int))
                    member.CustomConverter = new LargeNumbers();
                member.Set = (owner, value) =>
                {
                    if (Clamp(value, least, most) is { } clamped)
                        set(owner, clamped);
                };
            }
            else if (declaration.GetCustomAttribute<EnumDataTypeAttribute>() is { } choices)
            {
                member.Set = (owner, value) =>
                {
                    if (value is int number && Enum.IsDefined(choices.EnumType, number))
                        set(owner, value);
                };
            }
        }
    }

    private static object? Clamp(object? value, double least, double most)
    {
        switch (value)
        {
            case int number:
                return (int)Math.Clamp(number, least, most);
            case long number:
                return (long)Math.Clamp(number, least, most);
            case float number:
                return float.IsNaN(number) ? null : (float)Math.Clamp(number, least, most);
            case double number:
                return double.IsNaN(number) ? null : Math.Clamp(number, least, most);
            case float[] numbers:
                return Array.ConvertAll(numbers, number => Clamp(number, least, most) is float clamped ? clamped : (float)least);
            case Dictionary<string, double> numbers:
                foreach (var (key, number) in numbers)
                    numbers[key] = double.IsNaN(number) ? least : Math.Clamp(number, least, most);
                return numbers;
            default:
                return value;
        }
    }

    /// <summary>A number that is too large for the member is still the player's, not a reason to drop the whole file.</summary>
    private sealed class LargeNumbers : JsonConverter<int>
    {
        public override int Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TryGetInt32(out int number) ? number : (int)Math.Clamp(reader.GetDouble(), int.MinValue, int.MaxValue);

        public override void Write(Utf8JsonWriter writer, int value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }
}
