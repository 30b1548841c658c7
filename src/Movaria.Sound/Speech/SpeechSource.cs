using Concentus;
using Movaria.Sound.Sources;

namespace Movaria.Sound.Speech;

/// <summary>What one other player says. It never ends by itself, and is silent while he is.</summary>
public sealed class SpeechSource : SoundSource
{
    /// <summary>Packets come unevenly: so much is waiting before the first is heard.</summary>
    private const int HeadStart = 3 * SpeechCodec.PlayedSamples;

    /// <summary>After a hitch he would be heard ever later: more than this is left out.</summary>
    private const int MostWaiting = 15 * SpeechCodec.PlayedSamples;

    /// <summary>Lost packets whose gap the decoder can fill so that nobody notices.</summary>
    private const int MostMissing = 3;

    private readonly float[] _ring = new float[32_768];
    private readonly float[] _decoded = new float[SpeechCodec.PlayedSamples * 6];
    private readonly IOpusDecoder _decoder = SpeechCodec.CreateDecoder();
    private long _written,
        _read;
    private byte _next;
    private bool _hasBegun,
        _isSpeaking;

    public override int Channels => 1;

    /// <summary>Whether he can be heard just now.</summary>
    public bool IsSpeaking => Volatile.Read(ref _isSpeaking);

    public override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        long waiting = Volatile.Read(ref _written) - _read;
        if (waiting > MostWaiting)
            (_read, waiting) = (_read + waiting - HeadStart, HeadStart);
        _isSpeaking = waiting >= (_isSpeaking ? 1 : HeadStart);
        int count = _isSpeaking ? (int)Math.Min(waiting, destination.Length) : 0;
        for (int i = 0; i < count; i++)
            destination[i] = _ring[(_read + i) % _ring.Length];
        destination[count..].Clear();
        Volatile.Write(ref _read, _read + count);
        return destination.Length;
    }

    public override bool Skip(int frames, ref long cursor, bool loop)
    {
        Volatile.Write(ref _read, Volatile.Read(ref _written));
        return true;
    }

    /// <summary>On the thread of speech. What is no speech is left out.</summary>
    internal void Decode(byte number, ReadOnlySpan<byte> packet)
    {
        int missing = (sbyte)(number - _next);
        // It has been overtaken by later ones, which have been heard.
        if (_hasBegun && missing < 0)
            return;
        try
        {
            if (_hasBegun && missing is > 0 and <= MostMissing)
            {
                for (int i = 0; i < missing; i++)
                    Write(_decoder.Decode(default(ReadOnlySpan<byte>), _decoded, SpeechCodec.PlayedSamples));
            }

            Write(_decoder.Decode(packet, _decoded, _decoded.Length));
        }
        catch (Exception e) when (e is OpusException or ArgumentException or IndexOutOfRangeException)
        {
            _decoder.ResetState();
        }

        (_next, _hasBegun) = ((byte)(number + 1), true);
    }

    private void Write(int count)
    {
        // Nobody listens: the sound device is away.
        if (_written + count - Volatile.Read(ref _read) > _ring.Length)
            return;
        for (int i = 0; i < count; i++)
            _ring[(_written + i) % _ring.Length] = Math.Clamp(_decoded[i], -1, 1);
        Volatile.Write(ref _written, _written + count);
    }
}
