using Movaria.Game.Cars.Ownership;
using Movaria.Game.Driving;

namespace Movaria.Game.Looks.Paint;

/// <summary>A surface that can be painted, with the values that it has now.</summary>
/// <param name="Show">Puts the values on a car.</param>
public sealed record ColoredBodyPart(
    string Anchor,
    IReadOnlyList<MaterialColorProperty> ColorProperties,
    IReadOnlyList<MaterialFloatProperty> FloatProperties,
    Action<CarLooks, PropertyBlock> Show
)
{
    public MaterialFloatProperty? GetFloatProperty(string name) => FloatProperties.FirstOrDefault(property => property.Keyword.PropertyName == name);

    public MaterialColorProperty? GetColorProperty(string name) => ColorProperties.FirstOrDefault(property => property.Keyword.PropertyName == name);

    public CarPartColor ToStored() =>
        new()
        {
            AnchorName = Anchor,
            FloatProperties =
            [
                .. FloatProperties.Select(property => new SerializedFloatProperty
                {
                    PropertyName = property.Keyword.PropertyName,
                    Value = property.RawValue,
                }),
            ],
            ColorProperties =
            [
                .. ColorProperties.Select(property => new SerializedColorProperty
                {
                    PropertyName = property.Keyword.PropertyName,
                    Value = property.Color,
                }),
            ],
        };

    /// <summary>Properties that the record doesn't name keep their values.</summary>
    public void Load(CarPartColor stored, Log log)
    {
        foreach (var record in stored.FloatProperties ?? [])
        {
            if (GetFloatProperty(record.PropertyName) is { } property)
                property.RawValue = record.Value;
            else
                log.Warning($"There was no property {record.PropertyName}!");
        }

        foreach (var record in stored.ColorProperties ?? [])
        {
            if (GetColorProperty(record.PropertyName) is { } property)
                property.Color = record.Value;
            else
                log.Warning($"There was no property {record.PropertyName}!");
        }
    }

    /// <summary>Whether nobody could tell it from the record.</summary>
    public bool LooksLike(CarPartColor stored) =>
        (stored.FloatProperties ?? []).All(record =>
            MathF.Abs((GetFloatProperty(record.PropertyName)?.RawValue ?? record.Value) - record.Value) < 0.005f
        )
        && (stored.ColorProperties ?? []).All(record =>
            (GetColorProperty(record.PropertyName)?.Color ?? record.Value).ToShown() == record.Value.ToShown()
        );
}
