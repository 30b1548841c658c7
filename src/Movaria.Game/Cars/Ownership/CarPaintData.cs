/*
 * Holds the paint of a car as one entry per surface, each with named slider values and named
 * colours. StoredColor keeps a colour as floats: it is made from an SKColor and turned into a
 * clamped SKColor, hex text or linear values for use.
 */
using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using SkiaSharp;

namespace Movaria.Game.Cars.Ownership;

public sealed class CarPaintData
{
    public List<CarPartColor> CarPartsColors = [];
}

/// <summary>The paint of one surface. It comes from the two lists; <see cref="Color"/> is only carried along.</summary>
public struct CarPartColor()
{
    public string AnchorName = "";
    public StoredColor Color;
    public List<SerializedFloatProperty> FloatProperties = [];
    public List<SerializedColorProperty> ColorProperties = [];
}

/// <summary>
/// Channels may go up to 10, so a colour brighter than white is kept as it is until ToShown clamps
/// it.
/// </summary>
public record struct StoredColor(
    [property: JsonPropertyName("r"), Range(0d, 10)] float R,
    [property: JsonPropertyName("g"), Range(0d, 10)] float G,
    [property: JsonPropertyName("b"), Range(0d, 10)] float B,
    [property: JsonPropertyName("a"), Range(0d, 10)] float A
)
{
    public static readonly StoredColor White = new(1, 1, 1, 1);

    public static StoredColor Of(SKColor color) => new(color.Red / 255f, color.Green / 255f, color.Blue / 255f, color.Alpha / 255f);

    /// <summary>Alpha stays.</summary>
    public readonly StoredColor Times(float factor) => new(R * factor, G * factor, B * factor, A);

    public readonly SKColor ToShown() => (SKColor)new SKColorF(R, G, B, A).Clamp();

    /// <summary>
    /// The mask drops alpha, which sits in the top byte: opaque red, 0xFFFF0000, becomes "#ff0000".
    /// </summary>
    public readonly string ToHex() => $"#{(uint)ToShown() & 0xFFFFFF:x6}";

    /// <summary>As the renderer takes it.</summary>
    public readonly Vector3 ToLinear() => new(Linear(R), Linear(G), Linear(B));

    /// <summary>
    /// Negative input is cut to 0 first, because a fractional power of it would be NaN. Half
    /// brightness, 0.5, becomes about 0.22.
    /// </summary>
    private static float Linear(float channel) => MathF.Pow(MathF.Max(0, channel), 2.2f);
}

public abstract class MaterialProperty<T>
    where T : struct
{
    public string PropertyName = "";

    [Range(0d, 1)]
    public T Value;
}

/// <summary>A slider's position from 0 to 1, as the player set it.</summary>
public sealed class SerializedFloatProperty : MaterialProperty<float>;

public sealed class SerializedColorProperty : MaterialProperty<StoredColor>;
