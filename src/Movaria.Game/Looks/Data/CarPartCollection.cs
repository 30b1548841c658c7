using System.Text.Json.Serialization;

namespace Movaria.Game.Looks.Data;

/// <summary>The parts that are mounted on a car.</summary>
public sealed class CarPartCollection
{
    public string? DisplayName;

    [JsonInclude]
    private List<CarPartDefinition> _parts = [];

    public List<CarPartDefinition> GetCarParts() => _parts;
}

public sealed class CarPartDefinition
{
    public string Id = "";
    public int MaterialIndex;
    public float[]? BlendshapeModifierValues;
    public ApplyPropertiesConfig Config;
}

/// <summary>How much of the body's paint a part gets.</summary>
public enum ApplyPropertiesConfig
{
    None,
    AllExceptColor,
    All,
}
