using Movaria.Cars;
using Movaria.Game.Driving;
using Movaria.Sound;
using Movaria.Sound.Mixing;
using Movaria.Sound.Sources;
using Movaria.Sound.Spatial;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>
/// A sound of one car. The camera is always near the player's own, so that is all around the listener; another's
/// comes from its place.
/// </summary>
public abstract class CarSound : Component
{
    private static readonly DistanceCurve Reach = new(5, 150);

    [Inject]
    private SoundModule _sound;
    private bool? _isOwn;

    protected static AudioConfiguration Mix => AudioManager.Instance.Configuration;

    protected IDrivenCar Driven => field = field.Alive ?? Object.GetInParents<IDrivenCar>()!;

    /// <summary>It is the player's car.</summary>
    protected bool IsOwn => _isOwn ??= Driven.Object.GetRequired<CarContainer>().Role == CarRole.Player;

    protected bool IsHeard => Driven.IsHeard;

    protected MixGroup EngineGroup => IsOwn ? Mix.Engine : Mix.Traffic;

    /// <summary>The file of its horn.</summary>
    protected string Horn =>
        Driven.Design.Category is "bus" or "truck" ? "car/horn-truck"
        : DrivingFigures.PeakPower(Driven.Spec.Engine) > 200 ? "car/horn-sports"
        : "car/horn-compact";

    /// <summary>The place from which the car of another player or driver is heard.</summary>
    private Voice Place => field = field.Alive ?? Object.Add(new Voice { Curve = Reach });

    private int Priority => IsOwn ? 8 : 5;

    /// <summary>A voice for a sound that lasts.</summary>
    protected Voice AddVoice() => Object.Add(new Voice { Curve = IsOwn ? null : Reach, Volume = 0 });

    protected void Run(Voice voice, SoundSource source, MixGroup group, float decibels) =>
        voice.Play(
            source,
            group,
            new PlayOptions
            {
                Volume = decibels,
                Priority = Priority,
                Loop = true,
                FadeIn = 0.01f,
            }
        );

    protected SoundSource? Open(string file, bool loop = false) => _sound.Library.Open(file, loop);

    protected void PlayOnce(string file, MixGroup group, float decibels = 0, float pitch = 1)
    {
        if (!IsHeard || Open(file) is not { } source)
            return;

        var options = new PlayOptions
        {
            Volume = decibels,
            Pitch = pitch,
            Priority = Priority,
        };
        if (IsOwn)
            _sound.Mixer.Play(source, group, options);
        else
            Place.Play(source, group, options);
    }
}

/// <summary>A sound that only the player's own car makes.</summary>
public abstract class OwnCarSound : CarSound
{
    protected VehicleController Car => (VehicleController)Driven;
}
