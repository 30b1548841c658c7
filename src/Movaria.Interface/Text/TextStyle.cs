using System.Runtime.CompilerServices;

namespace Movaria.Interface.Text;

/// <summary>A named entry of the type scale. Compared by identity, so it is a cheap cache key: keep styles in static fields.</summary>
public sealed record TextStyle
{
    public float Size { get; init; } = 16;

    /// <summary>Not every pair of weight and width is there: see Fonts.</summary>
    public int Weight { get; init; } = 400;

    /// <summary>Percent of the normal letter width.</summary>
    public int Width { get; init; } = 100;

    /// <summary>Slant as the sideways shift per unit of height.</summary>
    public float Lean { get; init; }
    public float Tracking { get; init; }
    public float LineHeight { get; init; } = 1.3f;
    public bool Caps { get; init; }

    /// <summary>All digits equally wide, for numbers that change while one looks at them.</summary>
    public bool Tabular { get; init; }

    public float LineAdvance => Size * LineHeight;

    public bool Equals(TextStyle? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}
