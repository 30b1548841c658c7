using NVorbis;

namespace Movaria.Sound.Sources;

/// <summary>Ends exactly where the file says; the library alone may run on to the end of its last block.</summary>
internal sealed class OggDecoder(string path) : IAudioDecoder
{
    private readonly VorbisReader _reader = new(path);
    private long _position;

    public int Channels => _reader.Channels;
    public int SampleRate => _reader.SampleRate;

    public int Read(float[] buffer, int offset, int count)
    {
        int wanted = (int)Math.Min(count, (_reader.TotalSamples - _position) * Channels);
        if (wanted <= 0)
            return 0;
        int read = _reader.ReadSamples(buffer, offset, wanted);
        _position += read / Channels;
        return read;
    }

    public void Rewind()
    {
        _reader.SeekTo(0);
        _position = 0;
    }

    public void Dispose() => _reader.Dispose();
}
