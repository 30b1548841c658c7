using Movaria.Cars.Design;
using Movaria.Game.Audio;
using Movaria.Game.Audio.Vehicles;
using Movaria.Game.Startup;
using Movaria.SoundTool;

namespace Movaria.Game.Tests.Audio;

public sealed class SoundContentTests
{
    [Fact]
    public void Every_id_has_its_file_and_every_snapshot_its_values()
    {
        using var game = GameSetup.Create();
        var (library, elements) = (game.Get<SoundModule>().Library, new AudioRepository());
        Assert.All(Enum.GetValues<AudioElementID>(), id => Assert.True(library.SecondsOf(elements.Get(id)!.AudioClip) > 0));
        Assert.All(Enum.GetValues<AudioSnapshotID>(), id => Assert.NotNull(AudioManager.Initialize().Configuration.GetAudioSnapshot(id)));
    }

    [Fact]
    public void A_sound_can_be_exchanged_or_taken_out_of_the_table()
    {
        var elements = new AudioRepository();
        int there = elements.GetSize();
        AudioElement other = new(AudioElementID.UI_Click, AudioCategoryID.UI, "interface/confirm"),
            later = new(AudioElementID.UI_Click, AudioCategoryID.Ambient, "city/birds");

        elements.Update(AudioElementID.UI_Click, other);
        Assert.Equal((other, there), (elements.Get(AudioElementID.UI_Click), elements.GetSize()));
        elements.Add(later);
        Assert.Equal(later, elements.Get(AudioElementID.UI_Click));
        Assert.Contains(later, elements.GetByCategory(AudioCategoryID.Ambient));
        elements.Remove(AudioElementID.UI_Click);
        elements.Remove(AudioElementID.UI_Click);
        Assert.Null(elements.Get(AudioElementID.UI_Click));
    }

    [Fact]
    public void The_files_are_those_of_the_recipes()
    {
        string folder = Path.Combine(new GameOptions().ContentFolder, "sounds");
        var wanted = SoundCatalog.Folders.SelectMany(group =>
            group.Recipes.Select(recipe => Path.Combine(folder, group.Folder, recipe.Name + ".ogg"))
        );
        // The voice lines have tests of their own.
        var there = Directory
            .GetFiles(folder, "*.ogg", SearchOption.AllDirectories)
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}voice{Path.DirectorySeparatorChar}"));
        Assert.Equal(wanted.Select(Path.GetFullPath).Order(), there.Select(Path.GetFullPath).Order());
    }

    [Fact]
    public void Every_engine_sound_names_a_car_and_an_engine_that_exist()
    {
        using var game = GameSetup.Create();
        var engines = game.Get<Assets>().Get<EngineSoundsRepository>(EngineSoundsRepository.Address);
        Assert.Empty(engines.EngineSounds.Select(entry => entry.Id).Except(game.Get<CarDesigns>().All.Select(car => car.Id)));
        Assert.All(engines.EngineSounds.Concat(engines.EngineSwapSounds), entry => entry.Profile());
    }
}
