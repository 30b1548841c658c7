/*
 * Each check yields null for a good entry or a message that starts with the entry's JSON path, and
 * the first message wins. CarDesigns runs this on a design after its bases are merged and its kits
 * completed, and turns a message into an exception that leaves that car out. Small helpers each
 * cover one kind of record, and names end up in OneOf, colours in Colour. Part, rim and tyre names
 * are compared with what the catalogues offer, so a new variant there is accepted here at once;
 * the other lists are written out and must grow by hand.
 */
using Movaria.Cars.Parts;

namespace Movaria.Cars.Design;

/// <summary>Finds the names and colours of a design that mean nothing: the builders would quietly take them for the plain variant.</summary>
internal static class DesignCheck
{
    /// <summary>The first entry that is wrong, and why; null if all is well.</summary>
    public static string? FaultOf(CarDesign car) => Faults(car).FirstOrDefault(fault => fault is not null);

    /// <summary>
    /// The list is built in full before FaultOf looks at it, so its order decides only which fault
    /// is reported. The car's parts come before its kits because a kit inherits them: a wrong name
    /// there is then reported under "parts", not under "kits[0].parts".
    /// </summary>
    private static IEnumerable<string?> Faults(CarDesign car) =>
        [
            OneOf("category", car.Category, "hatchback", "sedan", "coupe", "sports", "super", "hyper", "classic", "suv", "van", "truck", "bus"),
            OneOf("twoTone", car.TwoTone, "none", "roof", "lower", "upper", "third"),
            Colour("upholstery", car.Upholstery),
            car.Colours.Length == 0 ? "entry $.colours: a car needs at least one." : null,
            .. car.Colours.SelectMany((paint, i) => Paint($"colours[{i}]", paint)),
            OneOf("body.sideIntake", car.Body.SideIntake, "none", "tall", "blade"),
            OneOf("body.wingVent", car.Body.WingVent, "none", "slot", "gills"),
            Trim("windows.trim", car.Windows.Trim),
            OneOf("front.badge", car.Front.Badge, "strokes", "dot", "bolt", "wing", "slit", "bars"),
            .. Grille("front.grille", car.Front.Grille),
            .. Lamp("front.lamp", car.Front.Lamp),
            .. Lamp("front.low", car.Front.Low),
            .. Lamp("rear.lamp", car.Rear.Lamp),
            .. Parts("parts", car.Parts),
            .. car.Kits.SelectMany((kit, i) => Parts($"kits[{i}].parts", kit.Parts)),
        ];

    private static string?[] Paint(string entry, PaintChoice paint) =>
        [
            Colour($"{entry}.hex", paint.Hex),
            Colour($"{entry}.second", paint.Second),
            OneOf($"{entry}.finish", paint.Finish, "solid", "metallic", "pearl", "matte"),
        ];

    /// <summary>
    /// A car may have no grille; null then adds no entries to the list.
    /// </summary>
    private static string?[] Grille(string entry, GrilleStyle? grille) =>
        grille is null
            ? []
            :
            [
                OneOf($"{entry}.shape", grille.Shape, "trapezium", "hex", "oval"),
                OneOf($"{entry}.fill", grille.Fill, "bars", "teeth", "mesh", "none"),
                Trim($"{entry}.frame", grille.Frame),
            ];

    private static string?[] Lamp(string entry, LampStyle? lamp) =>
        lamp is null
            ? []
            : [OneOf($"{entry}.kind", lamp.Kind, "slim", "round"), OneOf($"{entry}.light", lamp.Light, "edge", "blade", "bars", "squares", "none")];

    private static string?[] Parts(string entry, PartChoice parts)
    {
        // Names in notOnSale are valid in a design on top of the slot's variants. Spoiler and
        // fenders pass none, so their default "none" has to come from the catalogue.
        string? Part(string member, string name, Slot slot, params string[] notOnSale) =>
            OneOf($"{entry}.{member}", name, [.. notOnSale, .. PartCatalog.VariantsOf(slot)]);

        return
        [
            Part("frontBumper", parts.FrontBumper, Slot.FrontBumper),
            Part("rearBumper", parts.RearBumper, Slot.RearBumper),
            Part("skirts", parts.Skirts, Slot.Skirts),
            Part("bonnet", parts.Bonnet, Slot.Bonnet),
            Part("spoiler", parts.Spoiler, Slot.Spoiler),
            Part("exhaust", parts.Exhaust, Slot.Exhaust, "none"),
            Part("mirrors", parts.Mirrors, Slot.MirrorLeft),
            Part("roof", parts.Roof, Slot.Roof),
            Part("fenders", parts.Fenders, Slot.Fenders),
            Part("cargo", parts.Cargo, Slot.Cargo, "none", "box", "tipper"),
            Part("bobbleHead", parts.BobbleHead, Slot.BobbleHead, "none"),
            Part("hangingObject", parts.HangingObject, Slot.HangingObject, "none"),
            OneOf($"{entry}.rims", parts.Rims, [.. RimCatalog.Styles.Keys]),
            OneOf($"{entry}.tyres", parts.Tyres, [.. TyreBuilder.Kinds]),
        ];
    }

    private static string? Trim(string entry, string material) =>
        OneOf(entry, material, "PlasticGloss", "PlasticBlack", "Chrome", "Alu", "BodyPaint");

    /// <summary>
    /// The comparison is exact: "Sedan" fails where "sedan" passes, and an empty name fails too.
    /// </summary>
    private static string? OneOf(string entry, string name, params string[] known) =>
        known.Contains(name) ? null : $"entry $.{entry}: \"{name}\" is none of {string.Join(", ", known)}.";

    /// <summary>
    /// Takes a hash and exactly six hex digits in either case, so "#C62A1C" passes while "#fff" and
    /// an eight-digit form with alpha fail.
    /// </summary>
    private static string? Colour(string entry, string hex) =>
        hex is ['#', .. { Length: 6 } digits] && digits.All(char.IsAsciiHexDigit)
            ? null
            : $"entry $.{entry}: \"{hex}\" is no colour like \"#c62a1c\".";
}
