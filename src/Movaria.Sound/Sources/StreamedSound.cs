using System.Collections.Concurrent;

namespace Movaria.Sound.Sources;

/// <summary>
/// A file that is decoded a little ahead while one voice plays it. Until then it costs nothing; afterwards it serves for another. While
/// nobody hears it, it has no decoder, which takes most of a megabyte.
/// </summary>
/// <param name="spares">Where it goes when it is closed.</param>
/// <param name="fillsItself">Decodes when it is read, for a mix that runs faster than a <see cref="StreamingThread"/> follows.</param>
internal sealed class StreamedSound(ConcurrentQueue<StreamedSound> spares, bool fillsItself) : SoundSource
{
    private const int RingFloats = AudioFormat.SampleRate / 2 * OggDecoder.Channels;
    private const int ChunkFloats = 2048 * OggDecoder.Channels;
    private const int LongUnheard = 20 * AudioFormat.SampleRate;

    private string _path = "";
    private long _length;
    private bool _loops;
    private OggDecoder? _decoder;
    private float[] _ring = [];
    private float[] _chunk = [];
    private long _written;
    private long _played;
    private long _goesOnAt;
    private int _framesUnheard;
    private volatile bool _isDecoded;
    private volatile bool _isReleased;
    private volatile bool _isUnheard;

    public override int Channels => OggDecoder.Channels;

    public bool IsReleased => _isReleased;

    public void Open(string path, long length, bool loops)
    {
        (_path, _length, _loops) = (path, length, loops);
        (_written, _played, _goesOnAt, _framesUnheard) = (0, 0, 0, 0);
        (_isDecoded, _isReleased, _isUnheard) = (false, false, false);
    }

    /// <summary>Decodes until the buffer is full.</summary>
    public void Fill()
    {
        if (_isDecoded)
            return;
        if (_isUnheard)
        {
            Rest();
            return;
        }
        try
        {
            if (_decoder is null)
            {
                _decoder = new OggDecoder(_path);
                if (_goesOnAt > 0)
                    _decoder.GoTo(_goesOnAt);
                if (_ring.Length == 0)
                    (_ring, _chunk) = (new float[RingFloats], new float[ChunkFloats]);
            }
            while (!_isDecoded && RingFloats - (_written - Volatile.Read(ref _played)) >= ChunkFloats)
                DecodeChunk(_decoder);
        }
        catch (Exception error) when (OggDecoder.IsFileError(error))
        {
            _isDecoded = true; // a damaged file ends the song, not the game
        }
    }

    public override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        (_framesUnheard, _isUnheard) = (0, false);
        if (fillsItself)
            Fill();

        bool isDecoded = _isDecoded;
        int count = (int)Math.Min(destination.Length, Volatile.Read(ref _written) - _played);
        if (count > 0)
        {
            int at = (int)(_played % RingFloats);
            int first = Math.Min(count, RingFloats - at);
            _ring.AsSpan(at, first).CopyTo(destination);
            _ring.AsSpan(0, count - first).CopyTo(destination[first..]);
            Volatile.Write(ref _played, _played + count);
            cursor += count / Channels;
        }

        if (isDecoded)
            return count / Channels;
        destination[count..].Clear();
        return destination.Length / Channels;
    }

    // What nobody hears is not decoded: only its time runs.
    public override bool Skip(int frames, ref long cursor, bool loop)
    {
        if (!_isUnheard && (_framesUnheard += frames) > LongUnheard)
        {
            _isUnheard = true;
            if (fillsItself)
                Rest();
        }

        return (cursor += frames) < _length || _loops;
    }

    public override void Release()
    {
        if (_isReleased)
            return;

        _isReleased = true;
        if (fillsItself)
            Close();
    }

    /// <summary>On the thread that fills.</summary>
    public void Close()
    {
        _decoder?.Dispose();
        _decoder = null;
        // Without a release a voice may still read it.
        if (!_isReleased)
            return;

        (_ring, _chunk) = ([], []);
        spares.Enqueue(this);
    }

    /// <summary>The buffer stays full: when it is heard again, there is time to open the file.</summary>
    private void Rest()
    {
        if (_decoder is null)
            return;

        _goesOnAt = _decoder.Position;
        _decoder.Dispose();
        _decoder = null;
    }

    private void DecodeChunk(OggDecoder decoder)
    {
        int read = decoder.Read(_chunk);
        if (read == 0 && _loops)
        {
            decoder.GoTo(0);
            read = decoder.Read(_chunk);
        }

        int at = (int)(_written % RingFloats);
        int first = Math.Min(read, RingFloats - at);
        _chunk.AsSpan(0, first).CopyTo(_ring.AsSpan(at));
        _chunk.AsSpan(first, read - first).CopyTo(_ring);
        Volatile.Write(ref _written, _written + read);
        _isDecoded = read == 0;
    }
}
