/*
 * Holds the studio's chosen floor, mist, fog and light, and passes each change on at once: floor
 * and light go to the Set, mist and fog to the renderer's environment. The properties describe the
 * choice, so their values can differ from what is sent on.
 */
using Movaria.Rendering;

namespace Movaria.Game.PhotoStudio.Sets;

/// <summary>Floor, fog and light of the set.</summary>
public sealed class PhotoStudioEnvironmentControls : Component
{
    private const float MistDensity = 0.16f,
        FogBrightness = 0.35f;

    [Inject]
    private Renderer _renderer;

    public required StudioSet Set { get; init; }

    public bool HasMirror { get; private set; } = true;

    public bool HasVolumetricFog { get; private set; }

    public float Intensity { get; private set; } = 1;

    public Vector3 Colour { get; private set; } = Vector3.One;

    public Vector3 FogColour { get; private set; } = new(0.62f, 0.66f, 0.72f);

    /// <summary>Metres at which the fog hides all; <see cref="ClearAir"/> is as good as none.</summary>
    public float FogEndDistance { get; private set; } = ClearAir;

    public const float ClearAir = 1000;

    /// <summary>Whether the floor shows the car upside down.</summary>
    public void ToggleMirror(bool state)
    {
        HasMirror = state;
        (Set.MirrorOn.Active, Set.MirrorOff.Active) = (state, !state);
    }

    /// <summary>Mist that lies on the floor.</summary>
    public void ToggleVolumetricFog(bool state)
    {
        HasVolumetricFog = state;
        _renderer.Environment.Mist = state ? MistDensity : 0;
    }

    public void LightingIntensity(float value)
    {
        // Below zero counts as dark. Strength and colour are kept apart, so setting the strength
        // to 0 doesn't lose the colour.
        Intensity = MathF.Max(value, 0);
        Set.Shine(Colour * Intensity);
    }

    public void LightingColor(Vector3 colour)
    {
        Colour = colour;
        Set.Shine(Colour * Intensity);
    }

    public void BackGroundFogColor(Vector3 colour)
    {
        FogColour = colour;
        _renderer.Environment.FogColour = colour * FogBrightness;
    }

    public void BackGroundFogEndDistance(float metres)
    {
        FogEndDistance = metres;
        // FogEnd 0 stands for no fog, so near distances are held at 1: 0.3 gives 1, 50 gives 50,
        // 1000 or more gives 0.
        _renderer.Environment.FogEnd = metres < ClearAir ? MathF.Max(metres, 1) : 0;
    }

    protected override void OnCreated() => BackGroundFogColor(FogColour);
}
