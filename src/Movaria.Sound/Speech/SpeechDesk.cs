using System.Collections.Concurrent;

namespace Movaria.Sound.Speech;

/// <summary>
/// Turns what the player says into packets, and packets of others into sound. Both leave much garbage and take a while, so
/// they have a thread, which sleeps while nobody speaks.
/// </summary>
public sealed class SpeechDesk(IMicrophone microphone) : IDisposable
{
    private const int MostWaiting = 200;

    private readonly ConcurrentQueue<(SpeechSource Source, byte Number, byte[] Packet)> _heard = new();
    private readonly ConcurrentQueue<byte[]> _said = new();
    private readonly AutoResetEvent _work = new(false);
    private Thread? _thread;
    private volatile bool _isRecording,
        _hasEnded;

    /// <summary>Listens to the microphone.</summary>
    public bool IsRecording
    {
        get => _isRecording;
        set
        {
            if (_isRecording == value)
                return;
            _isRecording = value;
            Wake();
        }
    }

    /// <summary>The next packet for the others, if there is one.</summary>
    public bool TryTake(out byte[]? packet) => _said.TryDequeue(out packet);

    /// <param name="number">Counts the speaker's packets.</param>
    /// <returns>False if too many are waiting; this one is lost then.</returns>
    public bool Hear(SpeechSource source, byte number, byte[] packet)
    {
        if (_heard.Count >= MostWaiting)
            return false;
        _heard.Enqueue((source, number, packet));
        Wake();
        return true;
    }

    public void Dispose()
    {
        _hasEnded = true;
        _work.Set();
        _thread?.Join();
        microphone.Dispose();
    }

    private void Wake()
    {
        if (_thread is null)
        {
            _thread = new Thread(Run) { IsBackground = true, Name = "Speech" };
            _thread.Start();
        }

        _work.Set();
    }

    private void Run()
    {
        var encoder = SpeechCodec.CreateEncoder();
        float[] samples = new float[SpeechCodec.RecordedSamples];
        byte[] packet = new byte[SpeechCodec.LongestPacket];
        bool isOpen = false;
        while (!_hasEnded)
        {
            if (_isRecording != isOpen)
            {
                if (isOpen)
                    microphone.Stop();
                else if (!microphone.Start())
                    _isRecording = false;
                isOpen = _isRecording;
                encoder.ResetState();
            }

            while (isOpen && microphone.Read(samples) == samples.Length)
                _said.Enqueue(packet[..encoder.Encode(samples, samples.Length, packet, packet.Length)]);
            while (_heard.TryDequeue(out var next))
                next.Source.Decode(next.Number, next.Packet);
            _work.WaitOne(isOpen ? 5 : Timeout.Infinite);
        }
    }
}
