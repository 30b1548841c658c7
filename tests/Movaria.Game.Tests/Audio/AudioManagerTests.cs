using Movaria.Game.Audio;
using Movaria.Game.Audio.Places;
using Movaria.Game.Startup;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Tests.Audio;

public sealed class AudioManagerTests
{
    [Fact]
    public void A_sound_ends_in_a_pause_too_and_tells_so_as_its_fade_starts()
    {
        using var game = GameSetup.Create();
        var audio = AudioManager.Initialize();
        using var pause = game.Time.Pause(default);
        int told = 0;
        // It lasts a second, and two at half the pitch.
        var id = audio.Play(
            UI_TickingClock,
            manner: new()
            {
                FadeOut = 0.5f,
                Pitch = new(0.5f),
                OnStop = _ => told++,
            }
        );

        game.StepFor(1.4f);
        Assert.Equal(0, told);
        game.StepFor(0.3f);
        Assert.Equal((1, true), (told, audio.IsPlaying(id)));
        game.StepFor(0.5f);
        Assert.Equal((1, false), (told, audio.IsPlaying(id)));
    }

    [Fact]
    public void Stopping_takes_only_what_is_meant_and_calls_nobody_back()
    {
        using var game = GameSetup.Create();
        var audio = AudioManager.Initialize();
        var place = game.World.Create("Site");
        bool told = false;
        var song = audio.Play(Radio1, manner: new() { OnStop = _ => told = true });
        var placed = audio.PlayAt(Jackhammer, place, new() { OnStop = _ => told = true });
        var rain = audio.Play(Rain1, manner: new() { Loop = true });

        audio.StopAll(AudioCategoryID.RadioMusic);
        Assert.False(audio.IsPlaying(song));
        place.Destroy();
        game.StepFor(0.5f);
        Assert.False(audio.IsPlaying(placed));
        game.StepFor(40);
        Assert.True(audio.IsPlaying(rain));
        Assert.False(told);
    }

    [Fact]
    public void A_mute_comes_softly_lasts_while_anyone_holds_it_and_leaves_the_slider_alone()
    {
        using var game = GameSetup.Create();
        var audio = AudioManager.Initialize();
        var (loading, panel) = (audio.MuteMaster(), audio.MuteMaster());
        audio.SetMasterVolume(0.5f);

        game.StepFor(0.1f);
        Assert.InRange(audio.Configuration.Master.Group.PlayerVolume, -30, -10);
        loading.Dispose();
        game.StepFor(1);
        Assert.Equal(-80, audio.Configuration.Master.Group.PlayerVolume);
        panel.Dispose();
        game.StepFor(1);
        Assert.Equal(-9.03f, audio.Configuration.Master.Group.PlayerVolume, 0.01f);
        Assert.Equal(0.5f, audio.GetMasterVolume(), 0.001f);

        using var inMenu = audio.MuteCarMixer();
        audio.SetCarMixerVolume(0.25f);
        game.StepFor(1);
        Assert.Equal(0.25f, audio.GetCarMixerVolume(), 0.001f);
        Assert.Equal(-80, audio.Configuration.Car.Group.PlayerVolume);
    }

    [Fact]
    public void A_sound_that_is_not_there_is_logged_once_and_harms_nobody()
    {
        using var game = GameSetup.Create();
        var audio = AudioManager.Initialize();
        int logged = 0;
        game.Log.Written += _ => logged++;
        for (int i = 0; i < 2; i++)
        {
            Assert.Equal(Guid.Empty, audio.Play((AudioElementID)3));
            Assert.Equal(Guid.Empty, audio.Play(new AudioElement(AudioCategoryID.UI, "interface/nothing")));
        }

        Assert.Equal(2, logged);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_click_is_heard_once_however_many_play_it(int handlers)
    {
        using var game = GameSetup.Create();
        var audio = AudioManager.Initialize();
        game.Get<UiRoot>().Play(UiCue.Click);
        for (int i = 0; i < handlers; i++)
            audio.Play(UI_Click);
        game.StepFor(0.1f);
        Assert.Equal(1, game.Get<SoundModule>().Mixer.Started);
    }

    [Fact]
    public void The_radio_never_repeats_a_song_at_once_and_its_stations_go_round()
    {
        using var game = GameSetup.Create();
        var audio = AudioManager.Initialize();
        var radio = RadioManager.InitGO();
        radio.SetData(new([new("Two", [Radio1, Radio2]), new("One", [Radio3]), new("Last", [Radio_3_Music_1])]));
        radio.Play();
        for (int i = 0; i < 4; i++)
        {
            var song = radio.CurrentSong;
            Assert.True(game.StepUntil(() => radio.CurrentSong != song, atMost: 8));
            Assert.NotNull(radio.CurrentSong);
        }

        radio.PreviousStation();
        Assert.Equal("Last", radio.CurrentStationName);
        radio.NextStation();
        radio.NextStation();
        game.StepFor(20);
        Assert.Equal((Radio3, 1), (radio.CurrentSong, game.Get<SoundModule>().Mixer.PlayingVoices));
        audio.StopAll(AudioCategoryID.RadioMusic);
        game.StepFor(10);
        Assert.Null(radio.CurrentSong);
    }

    [Theory]
    [InlineData(9, 0.8f)]
    [InlineData(15, 0.6f)]
    [InlineData(25, 0)]
    public void A_box_fades_with_the_square_of_the_distance(float x, float volume)
    {
        using var game = GameSetup.Create();
        var box = game
            .World.Create("Lake")
            .Add(
                new PlayAudioBox
                {
                    AudioSources = [_11Lake],
                    Size = new(20),
                    BaseVolume = 0.8f,
                }
            );
        Assert.Equal(volume, box.VolumeAt(new Vector3(x, 0, 0)), 0.001f);
    }

    [Fact]
    public void In_season_the_garage_plays_nothing_but_the_winter_pieces()
    {
        using var game = GameSetup.Create();
        AudioManager.Initialize();
        var music = game.World.Create("Music").Add(new GarageMusic { UseSpecialMusic = true });
        HashSet<AudioElementID> heard = [];
        for (int i = 0; i < 40; i++)
        {
            game.StepFor(20);
            heard.Add(music.Piece);
        }

        Assert.InRange(heard.Count, 2, 4);
        Assert.All(heard, piece => Assert.InRange(piece, UI_Menu_XMas_Music_1, UI_Menu_XMas_Music_4));
    }
}
