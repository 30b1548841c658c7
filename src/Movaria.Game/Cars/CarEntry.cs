using Movaria.Cars.Design;

namespace Movaria.Game.Cars;

/// <summary>One car of the catalogue.</summary>
public sealed record CarEntry(CarRepo CarRepo, CarVariations CarVariations)
{
    public CarEntry(CarDesign design)
        : this(new CarRepo(design), new CarVariations(design)) { }

    /// <summary>The car's id.</summary>
    public string CarName => CarRepo.GetCarId();
}

/// <summary>A car as it leaves the factory, or wearing one of its body kits.</summary>
/// <param name="CarName">The id of the car or of the kit.</param>
public sealed record CarVariation(string CarName, CarDesign Design, BodyKit? Kit = null)
{
    /// <summary>The address under which it is spawned.</summary>
    public string Asset => $"cars/{CarName}";
}

public sealed class CarVariations(CarDesign design)
{
    public CarVariation Stock { get; } = new(design.Id, design);

    /// <summary>Saves know a kit by its place in the design's list: add new ones at the end.</summary>
    public IReadOnlyList<CarVariation> BodyKits { get; } =
    [.. design.Kits.Select((kit, index) => new CarVariation($"{design.Id}{CarsManager.BODY_KIT_PREFIX}_{index + 1}", design, kit))];

    public CarVariation? Find(string name) => name == Stock.CarName ? Stock : BodyKits.FirstOrDefault(kit => kit.CarName == name);
}
