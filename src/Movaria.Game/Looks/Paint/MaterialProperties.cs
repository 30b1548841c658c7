using Movaria.Game.Cars.Ownership;

namespace Movaria.Game.Looks.Paint;

/// <summary>How a value is written into a <see cref="PropertyBlock"/>.</summary>
public enum MaterialModifierType
{
    Float,
    ColorRGB,
    Transparency,
    HDRIntensity,
}

/// <param name="DisplayName">The key of its slider's label.</param>
public sealed record MaterialPropertyKeyword(string PropertyName, MaterialModifierType ModifierType, string DisplayName = "")
{
    public const string BASE_COLOR = "_BaseColor",
        COLOR = "_Color",
        EMISSION_COLOR = "_EmissionColor",
        METALLIC = "_Metallic",
        SMOOTHNESS = "_Smoothness";
}

public sealed class MaterialFloatProperty(MaterialPropertyKeyword keyword, float min, float max)
{
    public MaterialPropertyKeyword Keyword => keyword;

    /// <summary>The slider's position; this is what is saved.</summary>
    public float RawValue { get; set; }

    public float Value => min + MathF.Max(max - min, 0) * Math.Clamp(RawValue, 0, 1);
}

public sealed class MaterialColorProperty(string propertyName)
{
    public MaterialPropertyKeyword Keyword { get; } = new(propertyName, MaterialModifierType.ColorRGB);

    public StoredColor Color { get; set; } = StoredColor.White;
}
