namespace Movaria.Game.City.Lighting;

/// <summary>Sun, sky and air of one time of day. The light itself is worked out from them in every frame.</summary>
public sealed record BakedLightingScenarioData
{
    /// <summary>The name of the <see cref="States.DayTime"/> it serves, in any case.</summary>
    public required string Id { get; init; }

    public required float Hour { get; init; }

    public float CloudCover { get; init; } = .4f;

    public float FogDensity { get; init; } = .00045f;

    public float Exposure { get; init; } = 1;

    public float Saturation { get; init; } = 1.08f;

    /// <summary>How hard it rains and how wet the streets are, 0 to 1.</summary>
    public float Rain { get; init; }

    /// <summary>Whether the street lamps are lit.</summary>
    public bool EmissionIsOn { get; init; }
}
