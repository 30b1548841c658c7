using Movaria.Sound.Mixing;
using Movaria.Sound.Sources;
using Movaria.Sound.Spatial;
using Movaria.Sound.Synthesis.Engines;
using static Movaria.Sound.Tests.Ear;

namespace Movaria.Sound.Tests;

public sealed class MixerTests : IDisposable
{
    private const float Click = 0.01f;

    private readonly AudioEngine _audio = new(realVoices: 32);

    public void Dispose() => _audio.Dispose();

    [Theory]
    [InlineData("stop")]
    [InlineData("volume")]
    [InlineData("mute")]
    [InlineData("duck")]
    public void Nothing_clicks_in_the_middle_of_a_wave(string change)
    {
        var world = _audio.AddGroup("World");
        float[] before = _audio.Hear(0.02);
        var voice = _audio.Play(Sine(110, 2, skipped: 109), world); // it starts on a crest
        before = [.. before, .. _audio.Hear(0.505)];
        Action act = change switch
        {
            "stop" => () => _audio.Stop(voice, 0),
            "volume" => () => _audio.SetVolume(voice, -30),
            "mute" => () => world.PlayerVolume = Decibels.Silence,
            _ => () => _audio.Snapshots.BlendTo(new MixSnapshot().Set(world, MixParameter.Volume, -16).Set(world, MixParameter.LowPass, 450), 0),
        };
        act();
        float[] all = [.. before, .. _audio.Hear(0.3)];
        float after = _audio.Hear(0.1).Level().Peak;

        Assert.InRange(all.WorstBend(), 0, Click);
        Assert.InRange(_audio.Hear(0.2).WorstBend(), 0, Click);
        Assert.True(after < before.Level().Peak - 12);
    }

    [Fact]
    public void Sounds_keep_their_time_without_a_device_and_come_back_without_a_click()
    {
        var world = _audio.AddGroup("World");
        var brief = _audio.Play(Sine(110, 1), world);
        _audio.Play(Sine(110, 1), world, new PlayOptions { Loop = true });
        _audio.Hear(0.503);

        _audio.PassInSilence(0.4f);
        _audio.Update(0.4f);
        Assert.True(_audio.IsPlaying(brief));
        _audio.PassInSilence(0.2f);
        _audio.Update(0.2f);
        Assert.False(_audio.IsPlaying(brief));

        float[] resumed = [0, 0, 0, 0, .. _audio.Hear(0.2)];
        Assert.InRange(resumed.WorstBend(), 0, Click);
        Assert.False(resumed.Level().IsSilent);
    }

    [Fact]
    public void A_crowd_of_sounds_is_thinned_by_priority_and_never_clips()
    {
        var important = _audio.Play(Sine(440, 3), _audio.Master, new PlayOptions { Priority = 9, Volume = -30 });
        for (int i = 0; i < 200; i++)
            _audio.Play(Sine(200 + i, 0.5), _audio.Master, new PlayOptions { Volume = -i * 0.01f });

        Assert.InRange(_audio.Hear(0.3).Level().Peak, -6, -0.5f);
        Assert.Equal(32, _audio.RealVoices);
        _audio.Hear(0.5);
        Assert.Equal(1, _audio.PlayingVoices);
        Assert.True(_audio.IsPlaying(important));
    }

    [Fact]
    public void Snapshots_of_different_knobs_blend_side_by_side()
    {
        var world = _audio.AddGroup("World");
        _audio.Snapshots.BlendTo(new MixSnapshot().Set(world, MixParameter.Volume, -20), 1);
        _audio.Update(0.5f);
        _audio.Snapshots.BlendTo(new MixSnapshot().Set(world, MixParameter.LowPass, 500), 0);
        Assert.Equal((-10, 500), (world[MixParameter.Volume], world[MixParameter.LowPass]));
        _audio.Update(2);
        Assert.Equal(-20, world[MixParameter.Volume]);
    }

    [Fact]
    public void A_sound_that_throws_is_dropped_and_the_others_play_on()
    {
        var broken = _audio.Play(new BrokenSource(), _audio.Master);
        _audio.Play(Sine(440, 2), _audio.Master);

        Assert.InRange(_audio.Hear(0.5).Level().Loudness, -20, 0);
        Assert.False(_audio.IsPlaying(broken));
        Assert.Equal(1, _audio.Faults);
    }

    [Fact]
    public void What_comes_from_the_right_is_heard_there_and_higher()
    {
        var heard = SpatialModel.Hear(_audio.Listener, new Emitter(new(20, 0, 0), new(-30, 0, 0), DistanceCurve.Engine));
        Assert.True(heard is { Pan: > 0.5f, Pitch: > 1.05f, Gain: > 0 and < 0.3f });
    }

    [Fact]
    public void Every_engine_is_heard_at_idle_and_silent_when_it_stands()
    {
        foreach (var profile in EngineProfiles.All)
        {
            var engine = new EngineSynth(profile);
            var voice = _audio.Play(engine, _audio.Master);
            Assert.InRange(_audio.Hear(0.5).Level().Loudness, -42, -12);
            (engine.Controls.Rpm, engine.Controls.Ignition) = (0, false);
            _audio.Hear(2);
            Assert.True(_audio.Hear(0.5).Level().IsSilent, profile.Name);
            _audio.Stop(voice);
        }
    }

    private sealed class BrokenSource : SoundSource
    {
        public override int Channels => 1;

        public override int Read(Span<float> destination, ref long cursor, bool loop) => throw new InvalidDataException();

        public override bool Skip(int frames, ref long cursor, bool loop) => true;
    }
}
