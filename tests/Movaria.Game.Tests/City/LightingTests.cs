/*
 * Checks that loading a lighting scenario sets the renderer's sky, and when that sky is worked out
 * anew. The environment belongs to the renderer and outlives the level, so the first test also
 * looks at what remains after the level is destroyed.
 */
using Movaria.Game.City.Lighting;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Rendering;
using Movaria.Rendering.Lighting;
using Movaria.Rendering.Scene;

namespace Movaria.Game.Tests.City;

public class LightingTests
{
    [Theory]
    [InlineData(DayTime.Day, false, false)]
    [InlineData(DayTime.Sunset, false, false)]
    [InlineData(DayTime.Night, true, false)]
    [InlineData(DayTime.Rain, false, true)]
    public void AScenarioLastsAsLongAsItsLevel(DayTime dayTime, bool isDark, bool rains)
    {
        using var game = GameSetup.Create();
        var sky = game.Get<Renderer>().Environment;
        var level = game.World.Create("Lighting").Add(new LevelLightmapData());
        level.Load(dayTime);
        Assert.Equal((isDark, isDark || rains, rains), (sky.Night > .9f, level.Current!.EmissionIsOn, sky.Rain > 0));
        // Picks the scenario that is already current, this time by its index; darkness and rain
        // must stay the same.
        level.SetLightingScenario(level.BakedScenariosData.ToList().IndexOf(level.Current));
        Assert.Equal((isDark, rains), (sky.Night > .9f, sky.Rain > 0));
        level.Object.DestroyNow();
        Assert.Equal((0, 0), (sky.Rain, sky.Wetness));
    }

    [Fact]
    public void TheSkyIsWorkedOutOnceForEachScenarioAndNeverInTheGarage()
    {
        using var game = GameSetup.Create();
        var (renderer, level) = (game.Get<Renderer>(), game.World.Create("Lighting").Add(new LevelLightmapData()));
        using var view = renderer.CreateView(64, 64);
        level.Load(DayTime.Sunset);
        renderer.Environment.Room = new RoomLight(-Vector3.One, Vector3.One);
        Assert.False(DrawsNewSky());

        // Sunset was loaded before but only drawn with a room set, so its sky is still to be
        // worked out in the first round.
        foreach (var dayTime in (DayTime[])[DayTime.Sunset, DayTime.Rain, DayTime.Night])
        {
            level.Load(dayTime);
            // The two calls run from left to right: the first frame makes the sky, the second must
            // reuse it.
            Assert.Equal((true, false), (DrawsNewSky(), DrawsNewSky()));
        }

        bool DrawsNewSky()
        {
            renderer.Render(new Camera(Vector3.Zero, Vector3.UnitZ), view);
            return renderer.Statistics.HasNewSky;
        }
    }
}
