using Movaria.Game.Audio;
using Movaria.Game.Core;
using Movaria.Sound;
using Movaria.Sound.Mixing;
using Movaria.Sound.Spatial;
using Movaria.Sound.Synthesis.Driving;
using Movaria.Sound.Synthesis.Engines;
using Movaria.Traffic;

namespace Movaria.Game.City.Sounds;

/// <summary>Engine, tyres and horn of one car of the traffic. Such a car has no gearbox: its revs are made up from its speed.</summary>
internal sealed class TrafficVoice : Component
{
    private const float Fade = 0.4f,
        HonkSeconds = 0.45f;

    private static readonly DistanceCurve Reach = new(5, 75);
    private static readonly float[] TopOfGear = [5, 9, 14, 20, 32, float.MaxValue];
    private static readonly EngineProfile[] Cars =
    [
        EngineProfiles.FourCylinderHatchback,
        EngineProfiles.FourCylinderDiesel,
        EngineProfiles.ThreeCylinder,
        EngineProfiles.StraightSix,
    ];

    [Inject]
    private SoundModule _sound;

    // All are made ahead, so that passing cars make no garbage.
    private readonly EngineSynth[] _cars = [.. Cars.Select(Engine)];
    private readonly EngineSynth _truck = Engine(EngineProfiles.DieselTruck);
    private readonly TyreSynth _tyres = new((uint)Random.Shared.Next());
    private Voice _engineVoice = null!,
        _tyreVoice = null!,
        _hornVoice = null!;
    private EngineSynth _engine = null!;
    private Vehicle? _next;
    private double _freeAt;
    private double _honksUntil;

    public Vehicle? Vehicle => _next ?? Heard;

    private Vehicle? Heard { get; set; }

    private static MixGroup Group => AudioManager.Instance.Configuration.Traffic;

    /// <summary>The car before it fades out first, where it is.</summary>
    public void Take(Vehicle vehicle)
    {
        Release();
        _next = vehicle;
    }

    public void Release()
    {
        if (Heard is not null)
            _freeAt = Time.RealNow + Fade + 0.1f;
        (Heard, _next) = (null, null);
        _engineVoice.Stop(Fade);
        _tyreVoice.Stop(Fade);
    }

    public void Honk()
    {
        if (
            Heard is not { } vehicle
            || _sound.Library.Open(vehicle.Type.NeedsRoom ? "car/horn-truck" : "car/horn-compact", loop: true) is not { } horn
        )
            return;

        _hornVoice.Play(
            horn,
            Group,
            new PlayOptions
            {
                Loop = true,
                Priority = 4,
                Pitch = 0.9f + vehicle.Id % 5 * 0.05f,
            }
        );
        _honksUntil = Time.RealNow + HonkSeconds;
    }

    public void Follow(TrafficWorld traffic)
    {
        if (Time.RealNow > _honksUntil)
            _hornVoice.Stop();
        bool begins = _next is not null && Time.RealNow >= _freeAt;
        if (begins)
            (Heard, _next) = (_next, null);
        if (Heard is not { } vehicle)
            return;

        Transform.Position = traffic.PoseOf(vehicle).Position;
        if (begins)
            Begin(vehicle);

        int gear = 0;
        while (vehicle.Speed > TopOfGear[gear])
            gear++;
        var (controls, profile) = (_engine.Controls, _engine.Profile);
        float revs = float.Lerp(profile.IdleRpm, MathF.Min(2900, 0.8f * profile.RedlineRpm), vehicle.Speed / MathF.Min(40, TopOfGear[gear]));
        controls.Rpm = float.Lerp(controls.Rpm, revs, Lag.Share(Time.Delta, 0.16f));
        controls.Load = controls.Throttle = Math.Clamp(0.12f + 0.3f * vehicle.Acceleration, 0, 0.7f);
        _tyres.Speed = vehicle.Speed;
    }

    protected override void OnCreated() =>
        (_engineVoice, _tyreVoice, _hornVoice) = (
            Object.Add(new Voice { Curve = Reach }),
            Object.Add(new Voice { Curve = Reach }),
            Object.Add(new Voice())
        );

    private static EngineSynth Engine(EngineProfile profile) => new(profile, (uint)Random.Shared.Next());

    private void Begin(Vehicle vehicle)
    {
        _engine = vehicle.Type.NeedsRoom ? _truck : _cars[vehicle.Id % _cars.Length];
        _engineVoice.Play(
            _engine,
            Group,
            new PlayOptions
            {
                FadeIn = Fade,
                Priority = 3,
                Volume = -4,
            }
        );
        _tyreVoice.Play(
            _tyres,
            Group,
            new PlayOptions
            {
                FadeIn = Fade,
                Priority = 3,
                Volume = 3,
            }
        );
    }
}
