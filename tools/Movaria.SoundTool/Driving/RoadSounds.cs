/*
 * Produces road noise in two ways. Take records a running synthesiser, set to a fixed speed, and
 * turns six seconds of it into a loop; scrape, backfire and belt release are one-shots mixed from
 * filtered noise, glides and struck modes, then trimmed and normalised.
 */
using Movaria.Sound.Effects;
using Movaria.Sound.Sources;
using Movaria.Sound.Synthesis.Driving;
using Movaria.Sound.Synthesis.Weather;
using Movaria.SoundTool.Places;

namespace Movaria.SoundTool.Driving;

/// <summary>Tyres and wind as fixed loops, for what has no synthesiser of its own; and what a hard-driven car adds.</summary>
public static class RoadSounds
{
    public static IEnumerable<SoundRecipe> All() =>
        [
            new("skid", () => Take(new TyreSynth { Speed = 15, Slip = 1 }, -9), Loops: true),
            new("tyres-grass", () => Take(new TyreSynth { Speed = 12, Rolling = RollingNoise.Grass }, -13), Loops: true),
            new("tyres-gravel", () => Take(new TyreSynth { Speed = 12, Rolling = RollingNoise.Gravel }, -11), Loops: true),
            new("wind", () => Take(new WindSynth { Speed = 35 }, -12), Loops: true),
            new("scrape", Scrape),
            new("backfire", Backfire),
            new("seat-belt-off", SeatBeltOff),
        ];

    private static StereoBuffer Take(SoundSource synth, float peak)
    {
        var sound = new StereoBuffer(6);
        var samples = new float[sound.Frames * synth.Channels];
        // Both reads fill the same array, so the second overwrites the run-up. The cursor is
        // passed by reference and carries on from one to the other.
        long cursor = 0;
        synth.Read(samples, ref cursor, loop: false); // until it has come up to speed
        synth.Read(samples, ref cursor, loop: false);
        // Left takes the first channel of a frame and right the last. With two channels these are
        // samples 2i and 2i + 1; with one, both are sample i.
        for (int i = 0; i < sound.Frames; i++)
            (sound.Left[i], sound.Right[i]) = (samples[i * synth.Channels], samples[(i + 1) * synth.Channels - 1]);
        return sound.Endless(peak);
    }

    private static StereoBuffer Scrape()
    {
        const double seconds = 0.7;
        var sound = new StereoBuffer(seconds);
        // Each band uses its pitch as noise seed and, divided by 47, as the rate of its own throb,
        // so the four do not pulse together. The second throb, at 7, is common to them.
        foreach (float hertz in (float[])[340, 910, 1730, 2900])
            sound.Wash(Biquad.BandPass(hertz, 7), 1, (uint)hertz, t => 0.4f + Bed.Throb(t, hertz / 47, 2) * Bed.Throb(t, 7, 1));
        return sound.Shape(Bed.Arch(seconds)).Trim().Normalise(-9);
    }

    private static StereoBuffer Backfire() =>
        new StereoBuffer(0.9)
            .Add(Layer.Glide(170, 58, 0.16f, glideSeconds: 0.04f))
            .Add(Layer.Burst(850, 0.5f, 0.0006f, 0.09f, 3), 0, 0.9f)
            .Add(Layer.Burst(1500, 0.6f, 0.0006f, 0.05f, 4), 0.065, 0.4f)
            .Room(0.6f, 0.15f)
            .Trim()
            .Normalise(-6);

    // The buckle springs open, and the strap runs back into its reel.
    private static StereoBuffer SeatBeltOff() =>
        new StereoBuffer(1)
            .Add(Layer.Struck(new Mode(1250, 0.6f, 0.04f), new Mode(2900, 0.5f, 0.07f), new Mode(320, 0.4f, 0.04f)))
            .Add(Layer.Burst(1700, 0.9f, 0.25f, 0.45f, 5), 0.08, 0.13f, -0.3f)
            .Add(Layer.Struck(new Mode(760, 0.3f, 0.05f), new Mode(2100, 0.15f, 0.04f)), 0.55, 1, -0.5f)
            .Trim()
            .Normalise(-12);
}
