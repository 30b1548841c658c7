using System.Text.Json.Serialization;

namespace Movaria.Game.Looks.Data;

public sealed class CarPaintData
{
    public List<CarPartColor> CarPartsColors = [];
}

/// <summary>The paint of one surface. It comes from the two lists; <see cref="Color"/> is only carried along.</summary>
public struct CarPartColor()
{
    public string AnchorName = "";
    public StoredColor Color;
    public List<SerializedFloatProperty> FloatProperties = [];
    public List<SerializedColorProperty> ColorProperties = [];
}

public record struct StoredColor(
    [property: JsonPropertyName("r")] float R,
    [property: JsonPropertyName("g")] float G,
    [property: JsonPropertyName("b")] float B,
    [property: JsonPropertyName("a")] float A
);

public abstract class MaterialProperty<T>
    where T : struct
{
    public string PropertyName = "";
    public T Value;
}

/// <summary>A slider's position from 0 to 1, as the player set it.</summary>
public sealed class SerializedFloatProperty : MaterialProperty<float>;

public sealed class SerializedColorProperty : MaterialProperty<StoredColor>;
