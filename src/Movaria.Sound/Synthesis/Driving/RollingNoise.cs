namespace Movaria.Sound.Synthesis.Driving;

/// <summary>What a road does to the sound of a tyre.</summary>
/// <param name="Hertz">Centre of the rolling noise at 50 km/h.</param>
/// <param name="Level">Loudness of rolling.</param>
/// <param name="Grain">Single stones or joints per metre; 0 is smooth.</param>
/// <param name="Squeal">How readily a sliding tyre sings; loose ground only scrapes.</param>
/// <param name="Hiss">Water or snow thrown up.</param>
public sealed record RollingNoise(float Hertz, float Level, float Grain, float Squeal, float Hiss)
{
    public static readonly RollingNoise Asphalt = new(620f, 0.5f, 0f, 1f, 0f);
    public static readonly RollingNoise WetAsphalt = new(700f, 0.5f, 0f, 0.3f, 0.9f);
    public static readonly RollingNoise Cobbles = new(260f, 0.75f, 8f, 0.6f, 0f);
    public static readonly RollingNoise Gravel = new(1300f, 0.42f, 45f, 0f, 0.25f);
    public static readonly RollingNoise Grass = new(300f, 0.45f, 6f, 0f, 0.2f);
    public static readonly RollingNoise Snow = new(420f, 0.4f, 20f, 0f, 0.35f);
}
