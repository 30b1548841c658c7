/*
 * Checks how World replaces, adds and unloads scenes, and what remains when a load fails. Each
 * test registers a SceneBuilder under a path in Assets and runs frames by hand to carry the load
 * through. Witness components write their hooks to the Diary, which shows when the objects wake
 * and end.
 */
namespace Movaria.Engine.Tests;

public sealed class SceneTests
{
    [Fact]
    public void A_new_scene_wakes_up_when_the_old_one_is_gone()
    {
        using var game = new TestGame();
        var world = game.World;
        // Creates an object while the old scene is being destroyed. The expected text has no "last
        // gasp", so it must not wake in the new scene.
        world.Create("old").Add(new Witness { On = { ["destroyed"] = _ => world.Create("last gasp").Add<Witness>() } });
        world.Create("kept").Add<Witness>().Object.KeepAcrossScenes();
        game.Host.Get<Assets>()
            .Add<SceneBuilder>("scenes/garage", async (scene, _) =>
            {
                scene.Create("new").Add<Witness>();
                await Wait.NextFrame();
                scene.Create("later").Add<Witness>();
            });
        // Drops what was written while the scene was set up.
        game.Diary.Take();

        var loading = world.LoadScene("scenes/garage");
        game.Frames(1, seconds: 0);
        // The builder waits between its two objects, yet neither may wake before "old:destroyed".
        // The kept object is neither disabled nor destroyed.
        Assert.Equal(
            "old:started kept:started old:frame kept:frame old:late kept:late "
                + "old:disabled old:destroyed new:created new:enabled later:created later:enabled",
            game.Diary.Take()
        );

        Assert.True(loading.IsCompletedSuccessfully);
        // The scene is named after the last part of its path, and new objects go into it once it
        // is active.
        Assert.Equal(("garage", "garage"), (world.ActiveScene.Name, world.Create("x").Scene.Name));
        Assert.NotNull(world.FindObject("kept"));
    }

    [Fact]
    public void A_failed_scene_leaves_everything_as_it_was()
    {
        using var game = new TestGame();
        var before = game.World.ActiveScene;
        game.World.Create("old");
        game.Host.Get<Assets>()
            .Add<SceneBuilder>("scenes/broken", async (scene, _) =>
            {
                scene.Create("half").Add<Witness>();
                await Wait.NextFrame();
                throw new InvalidOperationException("no road");
            });

        var loading = game.World.LoadScene("scenes/broken");
        game.Frames(3);
        // A task wraps its error in an AggregateException, so the builder's own error is the inner
        // one.
        Assert.Equal("no road", loading.Exception?.InnerException?.Message);
        Assert.Same(before, game.World.ActiveScene);
        Assert.NotNull(game.World.FindObject("old"));
        // The half-built object must never have woken, and the next check shows that it is gone
        // altogether.
        Assert.Equal("", game.Diary.Take());
        Assert.Null(game.World.Find<Witness>(Include.Inactive));
    }

    [Fact]
    public void Additive_scenes_come_and_go_alone()
    {
        using var game = new TestGame();
        var world = game.World;
        game.Host.Get<Assets>()
            .Add<SceneBuilder>("scenes/night", (scene, _) =>
            {
                scene.Create("moon");
                return Task.CompletedTask;
            });
        world.Create("road");
        world.LoadScene("scenes/night", SceneMode.Additive).Forget();
        game.Frames(1);
        Assert.NotNull(world.FindObject("moon"));

        world.Unload(Assert.Single(world.Scenes, scene => scene.Name == "night"));
        Assert.Null(world.FindObject("moon"));
        Assert.NotNull(world.FindObject("road"));
    }
}
