using System.Collections.Concurrent;

namespace Movaria.SoundTool.Rendering;

/// <summary>Turns the catalogue into Ogg files. The sound tool runs it; players get the finished files.</summary>
public static class SoundBuilder
{
    /// <summary>Songs are long: about 14 KB a second. Short sounds are coded finer.</summary>
    public const float MusicQuality = 0.35f;

    /// <summary>Each needs up to 2 GB while it renders, and uses several cores by itself.</summary>
    public const int SongsAtOnce = 3;

    /// <summary>Renders what is missing and returns the names of the new files.</summary>
    public static IReadOnlyList<string> Build(string folder)
    {
        var missing = SoundCatalog
            .Folders.SelectMany(group =>
                group.Recipes.Select(recipe => (Recipe: recipe, Path: Path.Combine(folder, group.Folder, recipe.Name + ".ogg")))
            )
            .Where(item => !File.Exists(item.Path))
            .ToList();
        foreach (string? target in missing.Select(item => Path.GetDirectoryName(item.Path)).Distinct())
            Directory.CreateDirectory(target!);

        var built = new ConcurrentBag<string>();
        foreach (var group in missing.GroupBy(item => item.Recipe.Quality == MusicQuality))
        {
            var options = new ParallelOptions { MaxDegreeOfParallelism = group.Key ? SongsAtOnce : Environment.ProcessorCount };
            Parallel.ForEach(Partitioner.Create(group, EnumerablePartitionerOptions.NoBuffering), options, item =>
            {
                OggFile.Write(item.Path, item.Recipe.Render(), item.Recipe.Loops, item.Recipe.Quality);
                built.Add(item.Path);
                if (group.Key)
                    GC.Collect(); // else the tracks of finished songs pile up to three times the memory
            });
        }
        return [.. built.Order()];
    }
}
