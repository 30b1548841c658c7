using System.Collections.Concurrent;
using Movaria.Sound.Sources;

namespace Movaria.Sound;

/// <summary>Finds sounds by name, such as "interface/click". Short ones stay in memory after the first use.</summary>
public sealed class SoundLibrary(string folder)
{
    private static readonly SoundClip Silence = new(new float[64], 1);
    private readonly ConcurrentDictionary<string, SoundClip> _clips = new();

    /// <summary>Names that were asked for but could not be read; they play as silence.</summary>
    public ConcurrentDictionary<string, string> Problems { get; } = new();

    public SoundClip this[string name] => _clips.GetOrAdd(name, Load);

    /// <summary>Decodes a whole folder ahead of time, so that the first click is not late.</summary>
    public Task Preload(string subfolder) =>
        Task.Run(() =>
        {
            string path = Path.Combine(folder, subfolder);
            if (!Directory.Exists(path))
                return;
            Parallel.ForEach(Directory.GetFiles(path, "*.ogg"), file => _ = this[$"{subfolder}/{Path.GetFileNameWithoutExtension(file)}"]);
        });

    public string PathOf(string name) => Path.Combine(folder, name + ".ogg");

    private SoundClip Load(string name)
    {
        try
        {
            return AudioDecoder.LoadClip(PathOf(name));
        }
        catch (Exception error) when (error is IOException or InvalidDataException or ArgumentException or InvalidOperationException)
        {
            Problems[name] = error.Message;
            return Silence;
        }
    }
}
