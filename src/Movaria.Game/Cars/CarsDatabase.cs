using Movaria.Cars.Design;
using Movaria.Game.Economy;

namespace Movaria.Game.Cars;

/// <summary>The catalogue: every car that has a design, so there is no second list to keep in step.</summary>
public sealed class CarsDatabase
{
    private const float HorsePowerPerKilowatt = 1.341f;

    private readonly OrderedDictionary<string, CarEntry> _entries = [];

    public CarsDatabase(IReadOnlyList<CarDesign> designs, Assets assets)
    {
        foreach (var design in designs)
        {
            try
            {
                _entries.Add(design.Id, new CarEntry(design));
            }
            catch (InvalidDataException fault)
            {
                assets.LeaveOut($"cars/models/{design.Id}", fault);
            }
        }

        // If the file of the starter car is damaged, a new player still needs something to drive.
        StarterCar = (Designs.FirstOrDefault(design => design.Starter) ?? Designs.MinBy(design => design.Data.Power))?.Id
            ?? throw new InvalidDataException("cars/models: there is no car that can be used.");
    }

    /// <summary>The car that a new player owns.</summary>
    public string StarterCar { get; }

    private IEnumerable<CarDesign> Designs => _entries.Values.Select(entry => entry.CarRepo.Design);

    public static float ToHorsePower(float kilowatts) => kilowatts * HorsePowerPerKilowatt;

    public IReadOnlyList<CarEntry> GetCarEntriesSingleplayer() => _entries.Values;

    /// <summary>For authors: the largest kinds first, and the cheapest car of each. The garage has an order of its own.</summary>
    public IReadOnlyList<CarEntry> SortByCategory(ItemPriceRepo prices) =>
        [.. _entries.Values.OrderByDescending(car => car.CarRepo.GetCarCategory()).ThenBy(car => (int)prices.GetItemPrice(car.CarName).Price)];

    /// <summary>The car that stands in for one that can't be found.</summary>
    public string GetDefaultCarName() => StarterCar;

    public IEnumerable<string> GetHiddenInGarageUnlessExplicitlyOwnedCars() => Designs.Where(design => design.Hidden).Select(design => design.Id);

    /// <summary>For a body kit, the entry of its car.</summary>
    public CarEntry? FindEntry(string? id) => _entries.GetValueOrDefault(CarsManager.GetCarIdFromBodyKit(id ?? ""));

    public CarVariation? FindVariation(string? id) => FindEntry(id)?.CarVariations.Find(id!);
}
