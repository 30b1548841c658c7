/*
 * Runs one endless routine from the start of the component: a clip and a bolt together, then a
 * pause of random length. The flash and the bolt's bearing live in the renderer's shared
 * environment, so they are reset after each strike and when the component is disabled.
 */
using Movaria.Game.Audio;
using Movaria.Rendering;

namespace Movaria.Game.City.Weather;

/// <summary>Thunder now and then, with a bolt in the sky and, from the second on, a flash.</summary>
public sealed class ThunderSound : Component
{
    private const float MinTimeMultiplier = .85f,
        MaxTimeMultiplier = 1.5f,
        LightningStrikeParticleLength = .3f,
        FlashLength = .2f;

    private static readonly AudioElement[] ThunderClip =
    [
        new(AudioCategoryID.Ambient, "weather/thunder-near") { Volume = new(.7f) },
        new(AudioCategoryID.Ambient, "weather/thunder-far"),
    ];

    [Inject]
    private Renderer _renderer;

    [Inject]
    private PictureModule _picture;

    public float WaitingTimeToThunderPlay { get; init; } = 32;

    protected override void OnStarted() => StartRoutine(Storm());

    /// <summary>
    /// Being disabled in the middle of a strike would otherwise leave the bolt in the sky.
    /// </summary>
    protected override void OnDisabled() => (_renderer.Environment.Flash, _renderer.Environment.BoltBearing) = (0, null);

    private IEnumerator<Wait> Storm()
    {
        var (sky, chance) = (_renderer.Environment, Chance.Of("thunder"));
        // The factor is 0 for the first strike only, which therefore shows its bolt without a
        // flash.
        for (float flash = 0; ; flash = 1)
        {
            AudioManager.InstanceOrNull?.Play(ThunderClip[chance.Next(ThunderClip.Length)]);
            // Within 35 degrees either side of the camera's bearing, or of 0 without a camera.
            sky.BoltBearing = (_picture.Current?.Transform.Angles.Y ?? 0) + float.Lerp(-35, 35, chance.NextSingle());
            for (float age = 0; age < LightningStrikeParticleLength; age += Time.RealDelta)
            {
                // One flash that dies away: flicker would trouble some players.
                sky.Flash = flash * MathF.Max(0, 1 - age / FlashLength);
                yield return Wait.NextFrame();
            }

            (sky.Flash, sky.BoltBearing) = (0, null);
            float wait = WaitingTimeToThunderPlay * float.Lerp(MinTimeMultiplier, MaxTimeMultiplier, chance.NextSingle());
            // The strike's own length is taken off: with 32, strikes begin about 27.2 to 48
            // seconds apart.
            yield return Wait.Seconds(wait - LightningStrikeParticleLength);
        }
    }
}
