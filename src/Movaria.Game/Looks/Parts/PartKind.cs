using Movaria.Cars;
using Movaria.Cars.Design;
using Movaria.Cars.Parts;
using static Movaria.Game.Looks.AnchorNames;

namespace Movaria.Game.Looks.Parts;

/// <summary>Ties an anchor to its member of a car's description: that is all there is to mounting.</summary>
/// <param name="MeshSlot">Where the workshop keeps the mesh; wheels have none.</param>
public sealed record PartKind(string AnchorId, Slot? MeshSlot, Func<PartChoice, string> VariantIn, Func<PartChoice, string, PartChoice> With)
{
    /// <summary>In the order in which the player meets them: the wheels, then from nose to tail, then the cabin.</summary>
    public static IReadOnlyList<PartKind> All { get; } =
    [
        new(RIM_ANCHOR, null, car => car.Rims, (car, part) => car with { Rims = part }),
        new(TIRE_ANCHOR, null, car => car.Tyres, (car, part) => car with { Tyres = part }),
        new(FRONT_BUMPER_ANCHOR, Slot.FrontBumper, car => car.FrontBumper, (car, part) => car with { FrontBumper = part }),
        new(BONNET_ANCHOR, Slot.Bonnet, car => car.Bonnet, (car, part) => car with { Bonnet = part })
        {
            AlsoInCarbon = ["vents", "scoop", "louvres", "duct"],
        },
        new(FENDERS_ANCHOR, Slot.Fenders, car => car.Fenders, (car, part) => car with { Fenders = part }) { AlsoInCarbon = ["wide"] },
        new(MIRRORS_ANCHOR, Slot.MirrorLeft, car => car.Mirrors, (car, part) => car with { Mirrors = part }),
        new(SKIRTS_ANCHOR, Slot.Skirts, car => car.Skirts, (car, part) => car with { Skirts = part }) { AlsoInCarbon = ["sport"] },
        new(ROOF_ANCHOR, Slot.Roof, car => car.Roof, (car, part) => car with { Roof = part }),
        new(SPOILER_ANCHOR, Slot.Spoiler, car => car.Spoiler, (car, part) => car with { Spoiler = part })
        {
            AlsoInCarbon = ["roof", "lip", "ducktail", "deck"],
        },
        new(REAR_BUMPER_ANCHOR, Slot.RearBumper, car => car.RearBumper, (car, part) => car with { RearBumper = part }),
        new(EXHAUST_ANCHOR, Slot.Exhaust, car => car.Exhaust, (car, part) => car with { Exhaust = part }),
        new(BOBBLE_HEAD_ANCHOR, Slot.BobbleHead, car => car.BobbleHead, (car, part) => car with { BobbleHead = part }),
        new(HANGING_OBJECT_ANCHOR, Slot.HangingObject, car => car.HangingObject, (car, part) => car with { HangingObject = part }),
    ];

    /// <summary>The variants that have a twin of bare carbon.</summary>
    public string[] AlsoInCarbon { get; private init; } = [];

    /// <summary>The ids of its parts begin with it.</summary>
    public string Name => AnchorId[..^"Anchor".Length];

    public IEnumerable<string> Variants =>
        MeshSlot is { } slot ? PartCatalog.VariantsOf(slot)
        : AnchorId == RIM_ANCHOR ? RimCatalog.Styles.Keys
        : TyreBuilder.Kinds;

    public bool Suits(CarDesign car, string variant) => MeshSlot is not { } slot || PartCatalog.Suits(car, slot, variant);
}
