namespace Movaria.Cars.Parts;

/// <summary>Shape of a rim's face; lengths in metres, shares from 0 to 1.</summary>
public sealed record RimStyle(int Spokes, float HubWidth, float LipWidth, float Concave, float Split = 0f, float Twist = 0f)
{
    /// <summary>Share of the radius where each spoke divides in two; 0: not at all.</summary>
    public float Fork { get; init; }

    /// <summary>How far the spokes stand back from the lip, which then shows as a polished dish.</summary>
    public float Dish { get; init; }

    /// <summary>Share of the radius that a closed outer ring covers.</summary>
    public float Ring { get; init; }

    /// <summary>Bolts around the lip.</summary>
    public int Bolts { get; init; }

    /// <summary>Flanks of the spokes are dark, their faces bright.</summary>
    public bool TwoTone { get; init; }
    public bool Dark { get; init; }
}

public static class RimCatalog
{
    public static readonly IReadOnlyDictionary<string, RimStyle> Styles = new Dictionary<string, RimStyle>
    {
        ["five"] = new(5, 0.052f, 0.062f, 0.03f, Split: 0.42f),
        ["star"] = new(5, 0.075f, 0.05f, 0.045f),
        ["multi"] = new(10, 0.030f, 0.021f, 0.02f),
        ["turbine"] = new(14, 0.024f, 0.026f, 0.012f, Twist: 0.32f),
        ["mesh"] = new(9, 0.024f, 0.026f, 0.025f, Split: 0.7f),
        ["blade"] = new(7, 0.04f, 0.058f, 0.05f, Twist: 0.14f) { TwoTone = true },
        ["steel"] = new(8, 0.085f, 0.06f, -0.01f) { Ring = 0.12f },
        ["cross"] = new(6, 0.045f, 0.05f, 0.02f, Split: 0.5f),
        ["fork"] = new(7, 0.036f, 0.032f, 0.03f) { Fork = 0.45f },
        ["lattice"] = new(12, 0.02f, 0.018f, 0.018f) { Fork = 0.6f, Dish = 0.03f },
        ["dish"] = new(5, 0.08f, 0.07f, 0f) { Dish = 0.042f },
        ["aero"] = new(6, 0.07f, 0.135f, -0.008f, Twist: 0.16f) { Ring = 0.16f, TwoTone = true },
        ["wire"] = new(36, 0.008f, 0.006f, 0.005f, Twist: 0.12f) { Dish = 0.02f },
        ["rally"] = new(8, 0.05f, 0.05f, 0.008f) { Ring = 0.1f, Dark = true },
        ["trail"] = new(6, 0.075f, 0.09f, -0.005f)
        {
            Bolts = 18,
            Ring = 0.08f,
            Dark = true,
        },
        ["vortex"] = new(5, 0.06f, 0.036f, 0.055f, Split: 0.3f, Twist: 0.3f) { TwoTone = true },
    };
}
