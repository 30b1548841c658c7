/*
 * One background thread owns the list of open streams, so the list needs no lock. Add hands a
 * stream over through a queue and wakes the thread, which then fills it on every round until it is
 * released and closed here.
 */
using System.Collections.Concurrent;

namespace Movaria.Sound.Sources;

/// <summary>Opens streamed files and keeps their buffers full, away from the game and audio threads.</summary>
internal sealed class StreamingThread : IDisposable
{
    /// <summary>
    /// Playback and release send no signal, so the thread has to look by itself. A stream's buffer
    /// holds half a second, ten times this wait.
    /// </summary>
    private const int WakeEveryMilliseconds = 50;

    private readonly ConcurrentQueue<StreamedSound> _arriving = [];
    private readonly AutoResetEvent _wake = new(false);
    private readonly Thread _thread;
    private volatile bool _stop;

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

    public void Add(StreamedSound stream)
    {
        _arriving.Enqueue(stream);
        _wake.Set();
    }

    public void Dispose()
    {
        _stop = true;
        _wake.Set();
        _thread.Join();
    }

    private void Run()
    {
        List<StreamedSound> streams = [];
        for (; !_stop; _wake.WaitOne(WakeEveryMilliseconds))
        {
            while (_arriving.TryDequeue(out var stream))
                streams.Add(stream);
            // Backwards, so that removing one doesn't shift those still to be visited.
            for (int i = streams.Count - 1; i >= 0; i--)
            {
                if (streams[i].IsReleased)
                {
                    streams[i].Close();
                    streams.RemoveAt(i);
                }
                else
                    streams[i].Fill();
            }
        }

        // Streams not yet released give up only their decoders here and keep their buffers, which
        // a voice may still be reading.
        streams.ForEach(stream => stream.Close());
    }
}
