using Movaria.Cars.Design;

namespace Movaria.Cars.Parts;

/// <summary>One part as the garage sells it.</summary>
public sealed record PartOffer(Slot Slot, string Variant, string Name, int Price);

/// <summary>Every part with the kinds of car it suits. What is not offered may be fitted, but was not drawn for that car.</summary>
public static class PartCatalog
{
    private const string Low = "coupe sports super hyper",
        Road = "hatchback sedan " + Low,
        Tall = "suv",
        Old = "classic",
        All = Road + " suv classic van";

    private static readonly (Slot Slot, string Variant, string Name, int Price, string Suits)[] Parts =
    [
        (Slot.FrontBumper, "standard", "Works front", 0, All),
        (Slot.FrontBumper, "wide", "Wide mouth", 900, Road + " suv"),
        (Slot.FrontBumper, "sport", "Sport front", 1200, Road + " suv classic"),
        (Slot.FrontBumper, "race", "Race front with canards", 2600, Road),
        (Slot.FrontBumper, "aero", "Air curtain front", 2200, Low + " sedan"),
        (Slot.FrontBumper, "offroad", "Trail front", 1100, "suv hatchback"),
        (Slot.FrontBumper, "classic", "Chrome front", 800, Old),
        (Slot.RearBumper, "standard", "Works rear", 0, All),
        (Slot.RearBumper, "sport", "Sport diffuser", 1100, Road + " suv"),
        (Slot.RearBumper, "race", "Race diffuser", 2400, Road),
        (Slot.RearBumper, "aero", "Three-fin diffuser", 2000, Low),
        (Slot.RearBumper, "offroad", "Trail rear", 900, "suv hatchback"),
        (Slot.RearBumper, "classic", "Chrome rear", 800, Old),
        (Slot.Skirts, "standard", "Plain sills", 0, All),
        (Slot.Skirts, "sport", "Painted skirts", 700, "hatchback sedan coupe suv classic"),
        (Slot.Skirts, "blade", "Carbon blades", 1500, Road),
        (Slot.Skirts, "step", "Running boards", 600, Tall + " van"),
        (Slot.Bonnet, "standard", "Plain bonnet", 0, All),
        (Slot.Bonnet, "vents", "Vented bonnet", 1000, Road),
        (Slot.Bonnet, "scoop", "Bonnet scoop", 900, "hatchback sedan coupe classic suv"),
        (Slot.Bonnet, "louvres", "Louvred bonnet", 1400, "coupe sports classic"),
        (Slot.Bonnet, "duct", "Air duct bonnet", 2600, Low),
        (Slot.Spoiler, "none", "No spoiler", 0, All),
        (Slot.Spoiler, "roof", "Roof edge", 450, "hatchback suv"),
        (Slot.Spoiler, "lip", "Lip", 350, "sedan " + Low),
        (Slot.Spoiler, "ducktail", "Duck tail", 800, "sedan classic " + Low),
        (Slot.Spoiler, "deck", "Deck wing", 1100, "sedan classic " + Low),
        (Slot.Spoiler, "wing", "Carbon wing", 2100, "sedan " + Low),
        (Slot.Spoiler, "gt", "High wing", 3400, Low),
        (Slot.Spoiler, "fin", "Keel fin", 3900, "super hyper"),
        (Slot.Spoiler, "blinds", "Window blinds", 700, "classic coupe"),
        (Slot.Spoiler, "spare", "Spare wheel", 500, Tall),
        (Slot.Exhaust, "single", "Single pipe", 0, "hatchback sedan classic"),
        (Slot.Exhaust, "twin", "Twin pipes", 400, All),
        (Slot.Exhaust, "oval", "Oval pipes", 600, Road + " suv"),
        (Slot.Exhaust, "slot", "Slot pipes", 800, Road + " suv"),
        (Slot.Exhaust, "quad", "Four pipes", 1200, Road + " suv"),
        (Slot.Exhaust, "centre", "Centre pipes", 1100, Road),
        (Slot.Exhaust, "trio", "Three in the middle", 1900, Low),
        (Slot.Exhaust, "cannon", "Cannons", 1500, Road),
        (Slot.Exhaust, "high", "High pipes", 2300, "sports super hyper"),
        (Slot.Exhaust, "side", "Side pipes", 1600, Old),
        (Slot.MirrorLeft, "standard", "Works mirrors", 0, All),
        (Slot.MirrorLeft, "slim", "Slim mirrors", 300, Road),
        (Slot.MirrorLeft, "carbon", "Carbon mirrors", 600, Road + " suv"),
        (Slot.MirrorLeft, "chrome", "Chrome mirrors", 350, "classic van sedan"),
        (Slot.MirrorLeft, "camera", "Camera stalks", 1800, "super hyper sedan"),
        (Slot.Roof, "standard", "Plain roof", 0, All),
        (Slot.Roof, "rails", "Roof rails", 300, "suv van hatchback sedan"),
        (Slot.Roof, "rack", "Roof rack", 700, "suv van classic hatchback"),
        (Slot.Roof, "lights", "Light bar", 900, "suv hatchback"),
        (Slot.Roof, "expedition", "Rack and light bar", 1500, Tall),
        (Slot.Roof, "box", "Roof box", 500, "suv van"),
        (Slot.Fenders, "none", "Works wings", 0, All),
        (Slot.Fenders, "wide", "Wide wings", 4200, Road),
        (Slot.Fenders, "bolted", "Bolted wings", 2400, "hatchback suv classic coupe"),
    ];

    /// <summary>What the garage offers for a car. Parts for dear cars cost more.</summary>
    public static IEnumerable<PartOffer> For(CarDesign car, int carPrice)
    {
        float factor = MathF.Pow(MathF.Max(1f, carPrice / 25_000f), 0.62f);
        return Parts
            .Where(p => p.Suits.Split(' ').Contains(car.Category) && !(car.Side.Open && p.Slot == Slot.Roof))
            .Select(p => new PartOffer(p.Slot, p.Variant, p.Name, (int)(MathF.Round(p.Price * factor / 50f) * 50f)));
    }
}
