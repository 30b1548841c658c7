/*
 * Answers which variants a slot has and whether one was drawn for a kind of car. Both questions
 * scan the one table, Parts, whose third column holds categories parted by spaces. Suits first
 * rules out Roof and HangingObject on an open car; the "or" joins the two slots inside the
 * pattern, so other slots pass. It then wants a row with the same slot, variant and category,
 * compared as whole words. An unknown name gives false, not an error.
 */
using Movaria.Cars.Design;

namespace Movaria.Cars.Parts;

/// <summary>Every part with the kinds of car it suits. What is not offered may be fitted, but was not drawn for that car.</summary>
public static class PartCatalog
{
    /// <summary>
    /// The lists build on one another: a category added to Low also enters Road and All, and with
    /// them the rows that use those. A space must part the words where constants are joined, as in
    /// "sedan " + Low, or two categories would fuse into one that matches nothing.
    /// </summary>
    private const string Low = "coupe sports super hyper",
        Road = "hatchback sedan " + Low,
        Tall = "suv",
        Old = "classic",
        All = Road + " suv classic van";

    /// <summary>
    /// The variant names are also keys for the builders: RoofParts switches on "rack" and "box",
    /// SideParts on "blade" and "step". A name of these changed only here would still pass Suits,
    /// but build nothing.
    /// </summary>
    private static readonly (Slot Slot, string Variant, string Suits)[] Parts =
    [
        (Slot.FrontBumper, "standard", All),
        (Slot.FrontBumper, "wide", Road + " suv"),
        (Slot.FrontBumper, "sport", Road + " suv classic"),
        (Slot.FrontBumper, "race", Road),
        (Slot.FrontBumper, "aero", Low + " sedan"),
        (Slot.FrontBumper, "offroad", "suv hatchback"),
        (Slot.FrontBumper, "classic", Old),
        (Slot.RearBumper, "standard", All),
        (Slot.RearBumper, "sport", Road + " suv"),
        (Slot.RearBumper, "race", Road),
        (Slot.RearBumper, "aero", Low),
        (Slot.RearBumper, "offroad", "suv hatchback"),
        (Slot.RearBumper, "classic", Old),
        (Slot.Skirts, "standard", All),
        (Slot.Skirts, "sport", "hatchback sedan coupe suv classic"),
        (Slot.Skirts, "blade", Road),
        (Slot.Skirts, "step", Tall + " van"),
        (Slot.Bonnet, "standard", All),
        (Slot.Bonnet, "vents", Road),
        (Slot.Bonnet, "scoop", "hatchback sedan coupe classic suv"),
        (Slot.Bonnet, "louvres", "coupe sports classic"),
        (Slot.Bonnet, "duct", Low),
        (Slot.Spoiler, "none", All),
        (Slot.Spoiler, "roof", "hatchback suv"),
        (Slot.Spoiler, "lip", "sedan " + Low),
        (Slot.Spoiler, "ducktail", "sedan classic " + Low),
        (Slot.Spoiler, "deck", "sedan classic " + Low),
        (Slot.Spoiler, "wing", "sedan " + Low),
        (Slot.Spoiler, "gt", Low),
        (Slot.Spoiler, "fin", "super hyper"),
        (Slot.Spoiler, "blinds", "classic coupe"),
        (Slot.Spoiler, "spare", Tall),
        (Slot.Exhaust, "single", "hatchback sedan classic"),
        (Slot.Exhaust, "twin", All),
        (Slot.Exhaust, "oval", Road + " suv"),
        (Slot.Exhaust, "slot", Road + " suv"),
        (Slot.Exhaust, "quad", Road + " suv"),
        (Slot.Exhaust, "centre", Road),
        (Slot.Exhaust, "trio", Low),
        (Slot.Exhaust, "cannon", Road),
        (Slot.Exhaust, "high", "sports super hyper"),
        (Slot.Exhaust, "side", Old),
        (Slot.MirrorLeft, "standard", All),
        (Slot.MirrorLeft, "slim", Road),
        (Slot.MirrorLeft, "carbon", Road + " suv"),
        (Slot.MirrorLeft, "chrome", "classic van sedan"),
        (Slot.MirrorLeft, "camera", "super hyper sedan"),
        (Slot.Roof, "standard", All),
        (Slot.Roof, "rails", "suv van hatchback sedan"),
        (Slot.Roof, "rack", "suv van classic hatchback"),
        (Slot.Roof, "lights", "suv hatchback"),
        (Slot.Roof, "expedition", Tall),
        (Slot.Roof, "box", "suv van"),
        (Slot.Fenders, "none", All),
        (Slot.Fenders, "wide", Road),
        (Slot.Fenders, "bolted", "hatchback suv classic coupe"),
        (Slot.BobbleHead, "duck", All + " truck bus"),
        (Slot.BobbleHead, "dog", All + " truck bus"),
        (Slot.BobbleHead, "cactus", All + " truck bus"),
        (Slot.BobbleHead, "racer", All + " truck bus"),
        (Slot.HangingObject, "tree", All),
        (Slot.HangingObject, "dice", All),
        (Slot.HangingObject, "cherries", All),
        (Slot.HangingObject, "globe", All),
    ];

    /// <summary>
    /// Gives the variants in table order, whatever the car; a slot without rows gives an empty
    /// sequence. The table is scanned anew at each enumeration.
    /// </summary>
    public static IEnumerable<string> VariantsOf(Slot slot) => Parts.Where(part => part.Slot == slot).Select(part => part.Variant);

    /// <summary>An open car has no roof, and nothing hangs from its mirror in the wind.</summary>
    public static bool Suits(CarDesign car, Slot slot, string variant) =>
        !(car.Side.Open && slot is Slot.Roof or Slot.HangingObject)
        && Parts.Any(part => part.Slot == slot && part.Variant == variant && part.Suits.Split(' ').Contains(car.Category));
}
