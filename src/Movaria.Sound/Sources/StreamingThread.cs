namespace Movaria.Sound.Sources;

/// <summary>Keeps the buffers of all streamed files full, away from the game and audio threads.</summary>
public sealed class StreamingThread : IDisposable
{
    private const int WakeEveryMilliseconds = 100;

    private readonly List<StreamedSound> _streams = [];
    private readonly ManualResetEventSlim _stop = new();
    private readonly Thread _thread;

    public StreamingThread()
    {
        _thread = new Thread(Run)
        {
            IsBackground = true,
            Name = "Audio streaming",
            Priority = ThreadPriority.AboveNormal,
        };
        _thread.Start();
    }

    public StreamedSound Open(string path, bool loop)
    {
        var stream = new StreamedSound(AudioDecoder.Open(path), loop);
        lock (_streams)
            _streams.Add(stream);
        return stream;
    }

    public void Close(StreamedSound stream)
    {
        lock (_streams)
        {
            if (_streams.Remove(stream))
                stream.Dispose();
        }
    }

    private void Run()
    {
        while (!_stop.Wait(WakeEveryMilliseconds))
        {
            lock (_streams)
            {
                foreach (var stream in _streams)
                    stream.Fill();
            }
        }
    }

    public void Dispose()
    {
        _stop.Set();
        _thread.Join();
        foreach (var stream in _streams)
            stream.Dispose();
        _streams.Clear();
    }
}
