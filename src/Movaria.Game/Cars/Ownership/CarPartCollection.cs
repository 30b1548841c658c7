/*
 * Lists the parts mounted on a car, each with its material, shape values and share of the body
 * paint. Adding, removing and Contains compare objects by reference, while ContainsById compares
 * ids, so two separate definitions with one id can both be mounted.
 */
using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Movaria.Game.Cars.Ownership;

/// <summary>The parts that are mounted on a car.</summary>
public sealed class CarPartCollection
{
    public string? DisplayName;

    /// <summary>
    /// The attribute is needed for the list to be saved, since the serializer skips private fields
    /// by default.
    /// </summary>
    [JsonInclude]
    private List<CarPartDefinition> _parts = [];

    /// <summary>
    /// Hands out the list itself: changes made to it reach the car and bypass the check in AddPart.
    /// </summary>
    public List<CarPartDefinition> GetCarParts() => _parts;

    /// <summary>False if this very object is there already.</summary>
    public bool AddPart(CarPartDefinition part)
    {
        if (Contains(part))
            return false;

        _parts.Add(part);
        return true;
    }

    public bool RemovePart(CarPartDefinition part) => _parts.Remove(part);

    public bool Contains(CarPartDefinition part) => _parts.Contains(part);

    public bool ContainsById(string id) => _parts.Exists(part => part.Id == id);

    public void Clear() => _parts.Clear();

    /// <summary>One line for the log.</summary>
    public string MakeString() =>
        string.Concat(
            _parts.Select(part => $"{part.Id}•{part.MaterialIndex}•{string.Join(',', part.BlendshapeModifierValues ?? [])}•{part.Config};")
        );
}

public sealed class CarPartDefinition
{
    public string Id = "";

    [Range(0, 1_000)]
    public int MaterialIndex;

    [Range(0d, 100)]
    public float[]? BlendshapeModifierValues;
    public ApplyPropertiesConfig Config;

    /// <summary>
    /// Has to be written out, because the copying constructor below takes away the implicit one.
    /// </summary>
    public CarPartDefinition() { }

    /// <summary>
    /// The shape values get an array of their own, so changing the copy leaves the source as it
    /// was. Null stays null.
    /// </summary>
    public CarPartDefinition(CarPartDefinition other) =>
        (Id, MaterialIndex, BlendshapeModifierValues, Config) = (
            other.Id,
            other.MaterialIndex,
            other.BlendshapeModifierValues?.ToArray(),
            other.Config
        );
}

/// <summary>How much of the body's paint a part gets.</summary>
public enum ApplyPropertiesConfig
{
    None,
    AllExceptColor,
    All,
}
