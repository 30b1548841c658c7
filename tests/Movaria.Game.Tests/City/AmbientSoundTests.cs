/*
 * Checks which ambient sound belongs to a place, in three ways. The first test hangs swap objects
 * below a spawned manager and looks at which clip it keeps. The other two build a plan from a real
 * map with PlanOf, then ask for the sound at a position and time, or measure whether loud places
 * can be heard from the road.
 */
using Movaria.City;
using Movaria.City.Plan;
using Movaria.Game.Audio;
using Movaria.Game.City.Sounds;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Roads.Building;
using Movaria.Roads.Description;
using static Movaria.Game.Audio.AudioElementID;

namespace Movaria.Game.Tests.City;

public sealed class AmbientSoundTests
{
    private static readonly AudioElement Rustle = new(AudioCategoryID.Ambient, "city/leaves"),
        Knock = new(AudioCategoryID.Ambient, "city/knock");

    [Fact]
    public void A_place_has_the_last_sound_that_was_put_below_it()
    {
        using var game = GameSetup.Create();
        AudioManager.Initialize();
        // The template must be registered before the spawner is added, because the spawner names
        // it and the manager is then looked up in the world.
        game.Get<Assets>().Add<Template>("test/square", square => square.Add(new AmbientAudioManager()));
        game.World.Create("Spawner").Add(new AmbientSpawnerAudioManager { AmbientAudioManager = "test/square" });
        var manager = game.World.Find<AmbientAudioManager>()!;

        Assert.True(Put(manager.Object, Rustle).Active);
        var last = Put(manager.Object, Knock);
        Assert.Equal((true, Knock), (last.Active, manager.CurrentAudioclip));
        // A swap without a clip stays inactive, and so does one with no manager above it. Neither
        // may change the clip, hence the last check for Knock.
        Assert.False(Put(manager.Object, null).Active);
        Assert.False(Put(game.World.Create("Elsewhere"), Rustle).Active);
        Assert.Equal(Knock, manager.CurrentAudioclip);
    }

    /// <summary>
    /// The position 330, 800 comes three times with only the time changed: forest_3 by day,
    /// forest_night at night and no sound in rain.
    /// </summary>
    [Theory]
    [InlineData("RaceTrack_01", 394, -44, DayTime.Day, _09SeasideDay)]
    [InlineData("RaceTrack_02", 0, 0, DayTime.Sunset, forest_1)]
    [InlineData("RaceTrack_03", 0, -240, DayTime.Day, _06OutsideUSA_CityDocksAmbiance)]
    [InlineData("outsideGermany", 48, 57, DayTime.Day, Town_1)]
    [InlineData("outsideGermany", 330, 800, DayTime.Day, forest_3)]
    [InlineData("outsideGermany", 330, 800, DayTime.Night, forest_night)]
    [InlineData("outsideGermany", 330, 800, DayTime.Rain, null)]
    [InlineData("Highway_USA", -860, -700, DayTime.Day, forest_5)]
    [InlineData("Highway_USA", 640, 17, DayTime.Night, Highway_Traffic_1)]
    public void The_open_country_does_not_sound_like_a_town(string map, float x, float z, DayTime time, AudioElementID? sound) =>
        Assert.Equal(sound, DistrictAmbience.SoundAt(PlanOf(map), new(x, z), time));

    [Theory]
    [InlineData("Chicago", LoudPlaceKind.Industry, LoudPlaceKind.Roadworks, LoudPlaceKind.Fair)]
    [InlineData("Montreal", LoudPlaceKind.Industry, LoudPlaceKind.Roadworks, LoudPlaceKind.Church)]
    [InlineData("outsideGermany", LoudPlaceKind.Church, LoudPlaceKind.WindTurbine)]
    [InlineData("RaceTrack_03", LoudPlaceKind.Stands, LoudPlaceKind.Fair)]
    public void What_makes_a_noise_is_heard_on_the_road(string map, params LoudPlaceKind[] kinds)
    {
        var plan = PlanOf(map);
        var places = new CityPlaces(plan).LoudPlaces;
        // The kinds are sorted by their enum value, so a row must list them in that order. The
        // match is exact: an additional kind on the map fails as well as a missing one.
        Assert.Equal(kinds, places.Select(place => place.Kind).Distinct().Order());
        // One of each kind is enough: a wind park reaches far into the land.
        foreach (var sources in places.GroupBy(place => place.Kind))
        {
            // Takes the shortest distance from a place of this kind to a lane's curve points. The
            // stretches between points aren't considered, so the true distance can be slightly
            // less.
            float nearest = sources.Min(place =>
                plan.Network.Lanes.Min(lane => lane.Curve.Points.ToArray().Min(point => Vector3.Distance(point, place.Position)))
            );
            Assert.True(MapSounds.SoundOf(sources.Key).Curve.Gain(nearest) > 0.15f, $"{sources.Key}: {nearest} m");
        }
    }

    /// <summary>
    /// The game is disposed before the caller gets to use the plan, so the plan has to work without
    /// it.
    /// </summary>
    private static CityPlan PlanOf(string map)
    {
        using var game = GameSetup.Create();
        return new CityPlan(RoadNetworkBuilder.Build(game.Get<Assets>().Read<MapDescription>($"maps/{map}")));
    }

    /// <summary>
    /// Returns the child that carries the swap, so its Active tells whether the clip was taken.
    /// </summary>
    private static SceneObject Put(SceneObject parent, AudioElement? clip)
    {
        var swap = parent.AddChild("Swap");
        swap.Add(new AmbientSwapAudioManager { Audioclip = clip });
        return swap;
    }
}
