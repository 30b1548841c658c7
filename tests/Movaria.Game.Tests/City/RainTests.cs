/*
 * Checks the rain of a started game in its drops, ripples and sound and in the wetness of car and
 * roads. InTheRain opens a rainy proving ground and steps it once so that the weather has begun;
 * Sky reads the renderer's environment, which is where the drops and ripples are counted. Rain is
 * changed through RainManager, LevelWeather or messages, and the tests step the host before they
 * look for drops. The test of the road materials needs no game and works on an environment of its
 * own.
 */
using Movaria.Game.Audio;
using Movaria.Game.City.Lighting;
using Movaria.Game.City.Weather;
using Movaria.Game.Lessons;
using Movaria.Game.Loading;
using Movaria.Game.States;
using Movaria.Plays.Driving;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;

namespace Movaria.Game.Tests.City;

public sealed class RainTests
{
    [Fact]
    public void RainStopsUntilEveryBlockIsReleased()
    {
        using var game = InTheRain();
        int drops = Sky(game).RainDrops;
        Assert.True(drops > 0);

        // Blocks are counted. Two blocks and one release leave one, so it stays dry; the next two
        // releases are one more than is needed, yet a single block afterwards stops the rain
        // again. A surplus release must therefore not be saved up.
        foreach (
            var (blocks, falls) in ((bool[], bool)[])
                [([true, true], false), ([false], false), ([false, false], true), ([true], false), ([false], true)]
        )
        {
            Array.ForEach(blocks, RainManager.SetExternalRainBlocked);
            game.Host.StepFor(1);
            Assert.Equal((falls ? drops : 0, falls ? 1 : 0), (Sky(game).RainDrops, Sky(game).Ripples));
        }
    }

    [Fact]
    public void PuddlesAndSkyCanBeChangedWhileItRains()
    {
        using var game = InTheRain();
        // Takes away the ripples alone: the density stays at 1, so the rain itself goes on.
        RainManager.Instance.StopRipple(true);
        game.Host.StepFor(1);
        Assert.Equal((0, 1f), (Sky(game).Ripples, RainManager.Instance.Density));

        float before = Sky(game).TimeOfDay;
        string map = LevelManager.Instance.GameStateConfiguration.MapName;
        BakedLightingScenarioData[] skies =
        [
            new() { Id = "Elsewhere", Hour = 3 },
            new() { Id = $"Evening in {map}", Hour = 21 },
            new() { Id = $"Morning in {map}", Hour = 7 },
        ];
        // The only sky offered here doesn't name the level's map in its Id, so the time of day has
        // to stay as it was.
        RainManager.Instance.ChangeSkybox(skies[..1]);
        Assert.Equal(before, Sky(game).TimeOfDay);
        // Evening and morning both name the map. The first in the list wins, which gives 21 and
        // not 7.
        RainManager.Instance.ChangeSkybox(skies);
        Assert.Equal(21, Sky(game).TimeOfDay);
    }

    [Fact]
    public void ALevelHasOneRainAndOneSoundWhichEndWithTheWeather()
    {
        List<Guid> sounds = [];
        // The subscription is handed in as preparation because the rain asks for its sound while
        // the game is starting; anyone who subscribes afterwards would miss it.
        using var game = InTheRain(host => host.Get<Messenger>().Subscribe(Topics.Audio.PLAY_RAIN, rain => sounds.Add(rain.Id)));
        // It is raining already. Asking for rain once more must not bring a second manager, pool
        // or sound, which is what the checks for single ones below rely on.
        LevelWeather.Set(isRaining: true);
        game.Host.StepFor(.1f);
        Assert.Single(game.Host.World.FindAll<RainManager>());
        Assert.Single(game.Host.World.FindAll<PuddleWaterEffectObjectPool>());
        Assert.True(AudioManager.Instance.IsPlaying(Assert.Single(sounds)));
        Assert.Equal(1, LevelManager.Instance.PlayerCar.Alive!.Wetness);

        // Begins as true, so that only a message that says false can make the check below pass.
        bool falls = true;
        game.Host.Get<Messenger>().Subscribe(RainManager.OnRainStateChanged, now => falls = now);
        LevelWeather.Set(isRaining: false);
        game.Host.StepFor(.1f);
        Assert.False(falls);
        Assert.False(AudioManager.Instance.IsPlaying(sounds[0]));
        Assert.Equal((0, 0f), (Sky(game).RainDrops, LevelManager.Instance.PlayerCar.Alive!.Wetness));
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void ALessonsRainWaitsForTheOpeningShotAndASecondMoreAfterASkip()
    {
        using var game = new StartedGame(new LessonOpening { Number = 1, DayTime = DayTime.Rain });
        // A whole second goes by without a drop, since the opening shot hasn't been reported as
        // over.
        game.Host.StepFor(1);
        Assert.Equal(0, Sky(game).RainDrops);
        game.Host.Get<Messenger>().Publish(Topics.Level.CINEMATIC_STOPPED);
        game.Host.StepFor(1);
        Assert.Equal(1, RainManager.Instance.Density);

        // Starts the lesson again to try the skip. The reload has to settle before the count,
        // which shows that the rain manager of the first run is gone.
        SceneLoaderManager.HotReloadMission();
        game.Host.Finish(SceneLoaderManager.Settled());
        Assert.Single(game.Host.World.FindAll<RainManager>());
        game.Host.Get<Messenger>().Publish(Topics.Level.CINEMATIC_SKIPPED);
        // After a skip it is still dry at 0.9 seconds and raining in full at 1.9, so the extra
        // second of waiting lies between the two checks.
        game.Host.StepFor(.9f);
        Assert.Equal(0, Sky(game).RainDrops);
        game.Host.StepFor(1);
        Assert.Equal(1, RainManager.Instance.Density);
    }

    /// <summary>
    /// Rain goes before the time of day: a rainy night takes .4, a dry one .2. Random falls back on
    /// the day's .1. Sunset has no configuration below, so the ground keeps the .9 that it came
    /// with.
    /// </summary>
    [Theory]
    [InlineData(DayTime.Night, true, .4f)]
    [InlineData(DayTime.Night, false, .2f)]
    [InlineData(DayTime.Random, false, .1f)]
    [InlineData(DayTime.Sunset, false, .9f)]
    public void RoadsTakeTheShineOfTheirTimeOrKeepTheirsIfThereIsNone(DayTime time, bool isRaining, float smoothness)
    {
        var environment = new LightingEnvironment { Wetness = .5f, Ground = new GroundFinish(Smoothness: .9f) };
        var materials = new WetnessMaterials
        {
            DayConfiguration = new(CoatSmoothness: .1f),
            NightConfiguration = new(CoatSmoothness: .2f),
            RainConfiguration = new(CoatSmoothness: .4f),
        };
        materials.SetWetnessMaterialsState(time, isRaining, environment);
        // Wetness starts at .5, which is neither result, so both the rise to 1 and the fall to 0
        // must have been written by the call.
        Assert.Equal((smoothness, isRaining ? 1f : 0), (environment.Ground.Smoothness, environment.Wetness));
    }

    private static LightingEnvironment Sky(StartedGame game) => game.Host.Get<Renderer>().Environment;

    private static StartedGame InTheRain(Action<GameHost>? prepare = null)
    {
        var game = new StartedGame(new ProvingGround { DayTime = DayTime.Rain }, prepare: prepare);
        game.Host.StepFor(.1f);
        return game;
    }
}
