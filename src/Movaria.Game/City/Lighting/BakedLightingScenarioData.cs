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

    /// <summary>What the sun's light is multiplied by: red, green and blue.</summary>
    public float[] SunTint { get; init; } = [1, 1, 1];

    /// <summary>A factor on what the sky sheds into the shade.</summary>
    public float SkyLight { get; init; } = 1;

    /// <summary>Keeps the colour of the cars near by in the dark.</summary>
    public float PaintLight { get; init; }

    /// <summary>How far lamps and windows glow although it isn't night, 0 to 1.</summary>
    public float EarlyLamps { get; init; }

    /// <summary>How thick the air is with rain, 0 to 1. The drops are the <see cref="Weather.RainManager"/>'s.</summary>
    public float Rain { get; init; }

    /// <summary>How strongly hot air trembles over far roads, 0 to 1.</summary>
    public float Heat { get; init; }

    /// <summary>Whether the street lamps are lit.</summary>
    public bool EmissionIsOn { get; init; }
}
