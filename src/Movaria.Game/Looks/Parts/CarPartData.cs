using Movaria.Cars.Design;
using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Looks.Parts;

public enum CarPartType
{
    Exterior,
    Interior,
}

/// <summary>One part that can be mounted. Its id is also that of its price and of its entry in the inventory.</summary>
/// <param name="Variant">Null for the stock part: whatever the car, or the kit that it wears, comes with.</param>
public sealed record CarPartData(PartKind Kind, string? Variant, bool IsCarbon = false)
{
    public string Id { get; } = $"{Kind.Name}_{Variant ?? "Stock"}{(IsCarbon ? CarPartRespository.CARBON_FIBER : "")}";

    public string AnchorId => Kind.AnchorId;

    public bool IsStock => Variant is null;

    /// <summary>Itself, unless it is the carbon twin of another.</summary>
    public CarPartData Painted() => new(Kind, Variant);

    public CarPartType PartType => AnchorNames.IsInteriorAnchor(AnchorId) ? CarPartType.Interior : CarPartType.Exterior;

    /// <summary>The key of its name.</summary>
    public string PartName => IsStock ? "STOCK" : $"{(AnchorId == AnchorNames.RIM_ANCHOR ? "RIM" : "PART")}_{Variant}";

    /// <summary>A new definition, as the part comes out of the box.</summary>
    public CarPartDefinition Data =>
        new()
        {
            Id = Id,
            BlendshapeModifierValues = AnchorNames.IsWheelAnchor(AnchorId) ? [RimShape.AsDesigned] : null,
            Config =
                IsCarbon ? ApplyPropertiesConfig.AllExceptColor
                : AnchorId == AnchorNames.TIRE_ANCHOR || PartType == CarPartType.Interior ? ApplyPropertiesConfig.None
                : ApplyPropertiesConfig.All,
        };

    public bool Suits(CarDesign car) => Variant is null || Kind.Suits(car, Variant);

    /// <summary>Whether a car with these parts has it anyway.</summary>
    public bool IsAmong(PartChoice parts) => IsStock || (!IsCarbon && Kind.VariantIn(parts) == Variant);

    public PartChoice MountedOn(PartChoice parts) =>
        Variant is null ? parts : Kind.With(IsCarbon ? parts with { InCarbon = [.. parts.InCarbon, Kind.MeshSlot!.Value] } : parts, Variant);
}

/// <summary>A part with its twin of carbon, if it has one.</summary>
public sealed record CarPartGroup(IReadOnlyList<CarPartData> CarParts)
{
    public bool HasVariation => CarParts.Count > 1;
}

/// <summary>The one value that rims and tyres store: 0 is the largest rim in the flattest tyre, 100 the smallest.</summary>
public static class RimShape
{
    public const float AsDesigned = 50,
        Smallest = 100;

    public static float Of(CarPartDefinition? wheel) => wheel?.BlendshapeModifierValues is [var value, ..] ? Math.Clamp(value, 0, Smallest) : 0;

    /// <summary>For <see cref="PartChoice.RimSize"/>.</summary>
    public static float ToRimSize(float shape) => 1 - shape / AsDesigned;
}
