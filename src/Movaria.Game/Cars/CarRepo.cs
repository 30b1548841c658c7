/*
 * Reads a car's design once, turning its category and drive into enum values that the getters and
 * type checks then use. A word it doesn't know stops construction with InvalidDataException;
 * CarsDatabase catches that and leaves out this one car.
 */
using Movaria.Cars.Design;

namespace Movaria.Game.Cars;

/// <summary>What the catalogue says of a car. All of it comes from the car's design.</summary>
public sealed class CarRepo(CarDesign design)
{
    /// <summary>
    /// SoldAs wins over Category when it is set. "super" and "hyper" need their own cases because
    /// the enum's names are longer; "van" parses whatever its case, and "default" is refused.
    /// </summary>
    private readonly CarCategory _carCategory = (design.SoldAs ?? design.Category) switch
    {
        "super" => CarCategory.Supercar,
        "hyper" => CarCategory.Hypercar,
        var name when Enum.TryParse(name, ignoreCase: true, out CarCategory category) && category != CarCategory.Default => category,
        var name => throw Wrong(design, "soldAs", $"\"{name}\" is no category of the garage"),
    };

    private readonly TractionType _tractionType = design.Data.Drive switch
    {
        "all" => TractionType.AWD,
        "rear" => TractionType.RWD,
        "front" => TractionType.FWD,
        var drive => throw Wrong(design, "data.drive", $"\"{drive}\" is not front, rear or all"),
    };

    public CarDesign Design => design;

    public string GetCarId() => design.Id;

    public CarCategory GetCarCategory() => _carCategory;

    /// <summary>Make and model.</summary>
    public string GetCarName() => design.FullName;

    /// <summary>The key of the one line that the garage says about it.</summary>
    public string GetCharacterKey() => $"CAR_CHARACTER_{design.Id}";

    public TractionType GetTractionType() => _tractionType;

    public bool IsSpecial() => design.Special;

    /// <summary>
    /// Defined by exclusion, so a new category counts as a regular car until it is excluded here.
    /// </summary>
    public bool IsRegularCar() => !IsVan() && !IsTruck() && !IsBus();

    public bool IsVan() => _carCategory == CarCategory.Van;

    public bool IsTruck() => _carCategory == CarCategory.Truck;

    public bool IsBus() => _carCategory == CarCategory.Bus;

    /// <summary>
    /// Only builds the exception; the switches throw it.
    /// </summary>
    private static InvalidDataException Wrong(CarDesign design, string entry, string problem) =>
        new($"cars/models/{design.Id}.json, entry $.{entry}: {problem}.");
}
