using System.Collections.Concurrent;
using Movaria.Sound.Sources;

namespace Movaria.Sound;

/// <summary>Where the mix goes.</summary>
public enum Outlet
{
    /// <summary>Nowhere: sounds only take their time, and nothing is decoded or mixed.</summary>
    None,

    Device,

    /// <summary>To whoever calls <see cref="AudioEngine.Render"/>, at any speed.</summary>
    Recording,
}

/// <summary>
/// Finds sounds by name, such as "interface/click". Short ones stay in memory. Long ones are streamed, and so are spoken lines, each of
/// which is rarely heard, and most of them in no language that the player has chosen.
/// </summary>
public sealed class SoundLibrary(string folder, Outlet outlet) : IDisposable
{
    private const long LongestClip = 3 * AudioFormat.SampleRate;
    private const int SpareStreams = 16;
    private const string SpokenLines = "voice/";

    private readonly ConcurrentDictionary<string, long> _lengths = new();
    private readonly ConcurrentDictionary<string, string> _paths = new();
    private readonly ConcurrentQueue<StreamedSound> _spareStreams = [];
    private readonly ConcurrentDictionary<string, SoundClip> _clips = new();
    private readonly StreamingThread? _streaming = outlet == Outlet.Device ? new StreamingThread() : null;

    /// <summary>Told once for each file that is missing or damaged, with its name and the reason.</summary>
    public event Action<string, string>? Unreadable;

    /// <summary>0 for a file that can't be read.</summary>
    public double SecondsOf(string name) => (double)FramesOf(name) / AudioFormat.SampleRate;

    /// <summary>A source for one voice; null if the file can't be read.</summary>
    public SoundSource? Open(string name, bool loop = false)
    {
        if (outlet == Outlet.Recording)
            Preload(name);
        if (_clips.TryGetValue(name, out var clip))
            return clip;
        if (FramesOf(name) is not (> 0 and var frames))
            return null;

        var stream = _spareStreams.TryDequeue(out var spare) ? spare : NewStream();
        stream.Open(PathOf(name), frames, loop);
        _streaming?.Add(stream);
        return stream;
    }

    /// <summary>Decodes all short sounds, so that no click is late. Takes a second: call it on another thread.</summary>
    public void PreloadAll()
    {
        // A new song or district then leaves no garbage in the middle of a drive.
        while (_spareStreams.Count < SpareStreams)
            _spareStreams.Enqueue(NewStream());
        foreach (string file in Directory.EnumerateFiles(folder, "*.ogg", SearchOption.AllDirectories))
            Preload(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'));
    }

    public void Dispose() => _streaming?.Dispose();

    private StreamedSound NewStream() => new(_spareStreams, fillsItself: outlet == Outlet.Recording);

    private string PathOf(string name) => _paths.GetOrAdd(name, static (name, folder) => Path.Combine(folder, name + ".ogg"), folder);

    private void Preload(string name)
    {
        if (name.StartsWith(SpokenLines, StringComparison.Ordinal) || _clips.ContainsKey(name) || FramesOf(name) is 0 or > LongestClip)
            return;
        try
        {
            _clips[name] = OggDecoder.LoadClip(PathOf(name));
        }
        catch (Exception error) when (OggDecoder.IsFileError(error))
        {
            GiveUp(name, error);
        }
    }

    private long FramesOf(string name)
    {
        try
        {
            return _lengths.TryGetValue(name, out long frames) ? frames : _lengths[name] = OggDecoder.FramesIn(PathOf(name));
        }
        catch (Exception error) when (OggDecoder.IsFileError(error))
        {
            GiveUp(name, error);
            return 0;
        }
    }

    private void GiveUp(string name, Exception error)
    {
        _lengths[name] = 0;
        Unreadable?.Invoke(name, error.Message);
    }
}
