namespace Movaria.Sound.Sources;

/// <summary>A long file decoded a second ahead by the <see cref="StreamingThread"/>. One voice plays it at a time.</summary>
public sealed class StreamedSound : SoundSource, IDisposable
{
    private readonly IAudioDecoder _decoder;
    private readonly float[] _ring;
    private readonly float[] _chunk;
    private long _written;
    private long _played;
    private volatile bool _decoderFinished;
    private volatile bool _failed;

    public StreamedSound(IAudioDecoder decoder, bool loop)
    {
        _decoder = decoder;
        Loop = loop;
        Channels = decoder.Channels;
        SampleRate = decoder.SampleRate;
        _ring = new float[SampleRate * Channels];
        _chunk = new float[2048 * Channels];
        Fill(); // the first notes are there before the voice starts
    }

    public override int Channels { get; }
    public override int SampleRate { get; }
    public bool Loop { get; }

    /// <summary>How often the file could not be read fast enough.</summary>
    public int Underruns { get; private set; }

    /// <summary>Streaming thread: decodes until the buffer is full.</summary>
    internal void Fill()
    {
        if (_decoderFinished || _failed)
            return;
        try
        {
            bool rewound = false;
            while (_ring.Length - (_written - Volatile.Read(ref _played)) >= _chunk.Length)
            {
                int read = _decoder.Read(_chunk, 0, _chunk.Length);
                if (read == 0)
                {
                    if (!Loop || rewound)
                    {
                        _decoderFinished = true;
                        return;
                    } // an empty file must not spin here
                    _decoder.Rewind();
                    rewound = true;
                    continue;
                }
                rewound = false;
                int at = (int)(_written % _ring.Length);
                int first = Math.Min(read, _ring.Length - at);
                _chunk.AsSpan(0, first).CopyTo(_ring.AsSpan(at));
                _chunk.AsSpan(first, read - first).CopyTo(_ring);
                Volatile.Write(ref _written, _written + read);
            }
        }
        catch (Exception error) when (error is IOException or InvalidDataException or ArgumentException or InvalidOperationException)
        {
            _failed = true; // a damaged file ends the song, not the game
        }
    }

    public override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        int count = Take(destination.Length);
        int at = (int)(_played % _ring.Length);
        int first = Math.Min(count, _ring.Length - at);
        _ring.AsSpan(at, first).CopyTo(destination);
        _ring.AsSpan(0, count - first).CopyTo(destination[first..]);
        Volatile.Write(ref _played, _played + count);

        if (count == destination.Length || _decoderFinished || _failed)
            return count / Channels;
        destination[count..].Clear();
        Underruns++;
        return destination.Length / Channels;
    }

    public override bool Skip(int frames, ref long cursor, bool loop)
    {
        int count = Take(frames * Channels);
        Volatile.Write(ref _played, _played + count);
        return count > 0 || !(_decoderFinished || _failed);
    }

    private int Take(int wanted) => (int)Math.Min(wanted, Volatile.Read(ref _written) - _played);

    public void Dispose() => _decoder.Dispose();
}
