/*
 * Keeps the look chosen for the photograph and writes it into the picture options that the screen
 * uses too. Each setter limits its value, replaces Look with a changed copy and goes through
 * Change to Apply. The first Apply remembers the options found there, and OnDestroyed puts them
 * back.
 */
using Movaria.Rendering;

namespace Movaria.Game.PhotoStudio.Photography;

/// <summary>Lens, film and colours of the photograph, which the screen shows as well.</summary>
public sealed class PhotoStudioPostProcessingControls : Component
{
    [Inject]
    private PictureModule _picture;
    /// <summary>
    /// Null until the first Apply, whether that comes from a setter or from the end of level
    /// loading.
    /// </summary>
    private PictureOptions? _before;

    /// <summary>Only what can be changed here counts.</summary>
    public PictureOptions Look { get; private set; } =
        new()
        {
            Contrast = 0.2f,
            Grain = 0.1f,
            Vignette = new Vignette(0.3f, 0.5f, Vector3.Zero),
            DepthOfField = new DepthOfField(FocusDistance: 7, FocalLength: 50, Aperture: 5.6f),
        };

    /// <summary>
    /// StudioFraming calls this too, for each car it frames. Zero or less becomes 0.1. The
    /// null-forgiving mark holds because Look starts with a DepthOfField and setters only swap it
    /// for a changed copy; the same goes for Vignette.
    /// </summary>
    public void DepthOfFieldFocusDistance(float value) =>
        Change(Look with { DepthOfField = Look.DepthOfField! with { FocusDistance = MathF.Max(value, 0.1f) } });

    public void DepthOfFieldFocalLength(float value) =>
        Change(Look with { DepthOfField = Look.DepthOfField! with { FocalLength = Math.Clamp(value, 1, 300) } });

    public void DepthOfFieldAperture(float value) =>
        Change(Look with { DepthOfField = Look.DepthOfField! with { Aperture = Math.Clamp(value, 1, 32) } });

    /// <summary>
    /// Limited only from below: -1 becomes 0, while large values pass.
    /// </summary>
    public void BloomIntensity(float value) => Change(Look with { BloomStrength = MathF.Max(value, 0) });

    public void Contrast(float value) => Change(Look with { Contrast = Math.Clamp(value, -1, 1) });

    public void Saturation(float value) => Change(Look with { Saturation = Math.Clamp(value, 0, 2) });

    public void Noise(float value) => Change(Look with { Grain = Math.Clamp(value, 0, 1) });

    public void VignetteIntensity(float value) => Change(Look with { Vignette = Look.Vignette! with { Intensity = Math.Clamp(value, 0, 1) } });

    public void VignetteSmoothness(float value) => Change(Look with { Vignette = Look.Vignette! with { Smoothness = Math.Clamp(value, 0.01f, 1) } });

    public void VignetteColor(Vector3 colour) => Change(Look with { Vignette = Look.Vignette! with { Colour = colour } });

    // The game's own quality is set while the studio loads, after this has been made.
    protected override void OnCreated() => Listen(Topics.Level.LEVEL_INIT_COMPLETE, Apply);

    protected override void OnDestroyed()
    {
        // If Apply never ran, there is nothing to put back and the options stay untouched.
        if (_before is not null)
            _picture.Options = _before;
    }

    private void Change(PictureOptions look)
    {
        Look = look;
        Apply();
    }

    private void Apply()
    {
        // Only the first call may save. A later one would find the studio's own look here, and
        // leaving would then restore that instead of the game's.
        _before ??= _picture.Options;
        // Starts from the current options, so quality settings such as samples and shadow maps
        // keep their values and only the look is replaced.
        _picture.Options = _picture.Options with
        {
            Contrast = Look.Contrast,
            Saturation = Look.Saturation,
            BloomStrength = Look.BloomStrength,
            Grain = Look.Grain,
            Vignette = Look.Vignette,
            DepthOfField = Look.DepthOfField,
        };
    }
}
