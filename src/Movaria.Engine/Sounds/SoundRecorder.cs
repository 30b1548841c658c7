using Movaria.Sound;
using Movaria.Sound.Output;

namespace Movaria.Engine.Sounds;

/// <summary>Mixes on the game's clock, for plays: measures what a player would hear, and writes it to a file.</summary>
public sealed class SoundRecorder(AudioEngine mixer) : IDisposable
{
    // Mixing costs more than a frame without a picture. Of a long play only the start and samples of the rest are heard.
    private const double FullSeconds = 120,
        SampleEverySeconds = 15;

    private readonly float[] _block = new float[AudioFormat.SampleRate / 10 * 2];
    private readonly List<LevelMeter> _meters = [];
    private WavWriter? _file;
    private double _seconds;

    /// <summary>All that has been mixed so far.</summary>
    public LevelMeter Whole { get; } = new();

    /// <summary>Held by a benchmark of the main thread: a real game mixes on another.</summary>
    public Holds Suspended { get; } = new();

    private bool IsListening => _meters.Count > 0 || _seconds < FullSeconds || _seconds % SampleEverySeconds < 1;

    public void WriteTo(string path) => _file = new WavWriter(path);

    /// <summary>What is heard until a task has ended.</summary>
    public async Task<LevelMeter> Measure(Task span)
    {
        var meter = new LevelMeter();
        _meters.Add(meter);
        await span;
        _meters.Remove(meter);
        return meter;
    }

    public void Dispose() => _file?.Dispose();

    internal void Record(float seconds)
    {
        long floats = (AudioFormat.Frames(_seconds + seconds) - AudioFormat.Frames(_seconds)) * 2;
        _seconds += seconds;
        if (Suspended.Any || !IsListening)
        {
            mixer.PassInSilence(seconds);
            return;
        }

        for (; floats > 0; floats -= _block.Length)
        {
            var block = _block.AsSpan(0, (int)Math.Min(floats, _block.Length));
            mixer.Render(block);
            _file?.Write(block);
            Whole.Add(block);
            foreach (var meter in _meters)
                meter.Add(block);
        }
    }
}
