/*
 * Measures what it costs to mix a full set of voices. It starts the synthesized cars, the radio
 * and the street, fills up with sirens, and then renders the same length of sound twice, of which
 * only the second is measured. The mixer is called directly, block after block, as fast as it can
 * go, and the game is not stepped.
 */
using Movaria.Game.Audio;
using Movaria.Sound;
using Movaria.Sound.Spatial;
using Movaria.Sound.Synthesis.Driving;
using Movaria.Sound.Synthesis.Engines;
using Movaria.Sound.Synthesis.Weather;

namespace Movaria.Bench;

/// <summary>32 voices in a tunnel, heard from the cabin: a sliding car in the rain, six engines around it, radio and street.</summary>
internal sealed class Sound : WorstCase
{
    private const int Voices = 32,
        Seconds = 30;

    public override void Run(Meter meter)
    {
        using var game = Meter.CreateGame();
        var audio = AudioManager.Initialize();
        var mixer = game.Get<SoundModule>().Mixer;
        audio.SnapshotTransition(AudioSnapshotID.MVMixer_InsideCar);
        audio.SnapshotTransition(AudioSnapshotID.Sound_ReverbZone);
        PlayCars(mixer, audio.Configuration);
        audio.Play(AudioElementID.Radio_1_Music_1, manner: new() { Loop = true });
        audio.Play(AudioElementID._02CityDay, manner: new() { Loop = true });
        // Fills what the cars, radio and street have left free. They loop, so that voices do not
        // run out during the measurement.
        while (mixer.PlayingVoices < Voices)
            audio.PlayAt(
                AudioElementID.Police_Siren_2,
                game.World.Create("Siren"),
                new()
                {
                    Loop = true,
                    RandomPitch = true,
                    Pitch = new(1, 0.8f, 1.2f),
                }
            );

        Mix(mixer, Seconds); // until the compiler has made its fast versions
        Thread.Sleep(500);
        // The processor time is that of the whole process, so work on other threads counts too,
        // but the bytes are those of this thread only.
        var (start, bytes) = (Environment.CpuUsage.TotalTime, GC.GetAllocatedBytesForCurrentThread());
        Mix(mixer, Seconds);
        // The share of one core needed to keep up with real time: 3 processor seconds for 30
        // seconds of sound are 10 %.
        meter.Print("mixing-and-decoding", (Environment.CpuUsage.TotalTime - start).TotalSeconds / Seconds * 100, "%");
        meter.Print("garbage", (GC.GetAllocatedBytesForCurrentThread() - bytes) / 1024.0 / Seconds, "kB/s");
        meter.Print("voices", mixer.RealVoices, "voices");
    }

    private static void PlayCars(AudioEngine mixer, AudioConfiguration groups)
    {
        // The player's own engine, tyres, wind and rain get no emitter, unlike the engines around.
        mixer.Play(
            new EngineSynth(EngineProfiles.V8Muscle, wide: true)
            {
                Controls =
                {
                    Rpm = 4200,
                    Load = 1,
                    Throttle = 1,
                },
            },
            groups.Engine
        );
        mixer.Play(new TyreSynth { Speed = 25, Slip = 0.6f }, groups.Engine);
        mixer.Play(new WindSynth { Speed = 30 }, groups.Wind);
        mixer.Play(new RainSynth { Amount = 0.7f }, groups.Wind);
        // Six engines stand 8 m apart, from X = -20 to 20, and turn at 1800 to 3300 rpm. The list
        // of profiles must have at least six entries.
        for (int i = 0; i < 6; i++)
        {
            var place = new Emitter(new Vector3(i * 8 - 20, 0, 12), new Vector3(0, 0, -10), DistanceCurve.Engine);
            var engine = new EngineSynth(EngineProfiles.All[i]) { Controls = { Rpm = 1800 + 300 * i, Load = 0.4f } };
            mixer.Play(engine, groups.Traffic, new PlayOptions { Emitter = place });
        }
    }

    private static void Mix(AudioEngine mixer, int seconds)
    {
        // Two samples for each frame, left and right. The block is used again each time, as nobody
        // listens to the result.
        Span<float> block = stackalloc float[AudioFormat.BlockFrames * 2];
        // Whole blocks only: the division drops a remainder shorter than a block.
        for (int i = 0; i < seconds * AudioFormat.SampleRate / AudioFormat.BlockFrames; i++)
            mixer.Render(block);
    }
}
