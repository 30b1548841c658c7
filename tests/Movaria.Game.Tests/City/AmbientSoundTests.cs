using Movaria.Engine.Content;
using Movaria.Game.Audio;
using Movaria.Game.City.Sounds;
using Movaria.Game.Startup;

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
        game.Get<Assets>().Add<Template>("test/square", square => square.Add(new AmbientAudioManager()));
        game.World.Create("Spawner").Add(new AmbientSpawnerAudioManager { AmbientAudioManager = "test/square" });
        var manager = game.World.Find<AmbientAudioManager>()!;

        Assert.True(Put(manager.Object, Rustle).Active);
        var last = Put(manager.Object, Knock);
        Assert.Equal((true, Knock), (last.Active, manager.CurrentAudioclip));
        Assert.False(Put(manager.Object, null).Active);
        Assert.False(Put(game.World.Create("Elsewhere"), Rustle).Active);
        Assert.Equal(Knock, manager.CurrentAudioclip);
    }

    private static SceneObject Put(SceneObject parent, AudioElement? clip)
    {
        var swap = parent.AddChild("Swap");
        swap.Add(new AmbientSwapAudioManager { Audioclip = clip });
        return swap;
    }
}
