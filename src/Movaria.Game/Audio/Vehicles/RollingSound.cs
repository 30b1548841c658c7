/*
 * Turns the state of the wheels and the speed of the car into tyre noise, wind and kerb knocks.
 * Each fixed step measures the wheels and writes the results into the two synthesisers, which the
 * voices play as endless sources. OnFrame only starts those voices and mutes them while the car
 * isn't heard.
 */
using Movaria.Physics.Vehicles.Wheels;
using Movaria.Sound;
using Movaria.Sound.Synthesis.Driving;
using Movaria.Sound.Synthesis.Weather;

namespace Movaria.Game.Audio.Vehicles;

/// <summary>Tyres on their ground, kerbs under them, and the wind around the body.</summary>
internal sealed class RollingSound : OwnCarSound
{
    // Rubber that slides more slowly than this only bends.
    private const float SquealFrom = 1.8f,
        SquealFully = 7;

    // A spring pushed in so fast has met an edge, in m/s.
    private const float Bump = 1.1f;
    private const float BumpsApart = 0.09f;

    private readonly TyreSynth _tyres = new();
    private readonly WindSynth _wind = new();
    private readonly float[] _travel = new float[4];
    private Voice _tyreVoice = null!,
        _windVoice = null!;
    private double _lastBump;

    protected override void OnCreated() => (_tyreVoice, _windVoice) = (AddVoice(), AddVoice());

    protected override void OnFixedStep()
    {
        float slide = 0,
            jolt = 0;
        int grounded = 0;
        var ground = Surface.Asphalt;
        for (int i = 0; i < Math.Min(Car.Wheels.Count, _travel.Length); i++)
        {
            var wheel = Car.Wheels[i];
            // Only a spring being pushed in counts, as jolt starts at 0. The travel is stored for
            // wheels in the air too, so a landing is measured against the last step.
            jolt = MathF.Max(jolt, (wheel.Travel - _travel[i]) / Time.Delta);
            _travel[i] = wheel.Travel;
            if (!wheel.IsGrounded)
                continue;

            grounded++;
            slide = MathF.Max(slide, wheel.GripUse > 0.9f ? wheel.SlideSpeed : 0);
            // One wheel off the hard ground is enough to change the sound; with several, the last
            // one decides.
            if (wheel.Surface is not (Surface.Asphalt or Surface.Concrete or Surface.Kerb))
                ground = wheel.Surface;
        }

        float speed = Car.Velocity.Length();
        // With no wheel on the ground the tyres fall silent, while the wind keeps the true speed.
        _tyres.Speed = grounded > 0 ? speed : 0;
        // A slide of 4.4 gives 2.6 / 5.2, so half the squeal.
        _tyres.Slip = Math.Clamp((slide - SquealFrom) / (SquealFully - SquealFrom), 0, 1);
        _tyres.Rolling = SoundOf(ground, isWet: Car.Wetness > 0.3f);
        _wind.Speed = speed;
        if (jolt > Bump && speed > 0.5f && Time.Now - _lastBump > BumpsApart)
        {
            _lastBump = Time.Now;
            // Full loudness comes at three times the threshold: a jolt of 1.65 gives a gain of
            // 0.5.
            PlayOnce("car/kerb", Mix.Engine, Decibels.FromGain(MathF.Min(1, jolt / (3 * Bump))), 0.9f + 0.2f * Random.Shared.NextSingle());
        }
    }

    protected override void OnFrame()
    {
        _tyreVoice.Volume = _windVoice.Volume = IsHeard ? 1 : 0;
        // The tyre voice answers for both, since they are started together.
        if (_tyreVoice.IsPlaying)
            return;

        Run(_tyreVoice, _tyres, Mix.Engine, -5);
        Run(_windVoice, _wind, Mix.Wind, -6);
    }

    /// <summary>
    /// Wetness matters only on ground without a noise of its own.
    /// </summary>
    private static RollingNoise SoundOf(Surface ground, bool isWet) =>
        ground switch
        {
            Surface.Cobbles => RollingNoise.Cobbles,
            Surface.Gravel or Surface.GravelBed or Surface.Sand => RollingNoise.Gravel,
            Surface.Grass => RollingNoise.Grass,
            Surface.Snow or Surface.Ice => RollingNoise.Snow,
            _ => isWet ? RollingNoise.WetAsphalt : RollingNoise.Asphalt,
        };
}
