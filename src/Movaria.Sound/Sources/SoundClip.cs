/*
 * Plays 16-bit samples from an array that is only read. The position belongs to the caller, who
 * passes it in by reference, which is why voices can share a clip. Read and Skip move it by the
 * same rules, so a voice can switch between them.
 */
namespace Movaria.Sound.Sources;

/// <summary>
/// A sound held in memory, with 16 bits a sample: half of what floats take, and finer than the files are. Any number of
/// voices can play one clip at once.
/// </summary>
public sealed class SoundClip(short[] samples, int channels) : SoundSource
{
    private readonly int _frames = samples.Length / channels;

    public override int Channels => channels;

    public override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        int wanted = destination.Length / channels;
        int done = 0;
        while (done < wanted)
        {
            if (cursor >= _frames)
            {
                // An empty clip must stop here even when looping, or the modulo would divide by
                // zero.
                if (!loop || _frames == 0)
                    break;
                cursor %= _frames;
            }
            // Stops at the clip's end, and the next round wraps. With 100 frames, cursor 90 and 30
            // wanted, it copies 10, then 20 from the start.
            int count = (int)Math.Min(wanted - done, _frames - cursor);
            Widen(samples.AsSpan((int)cursor * channels, count * channels), destination[(done * channels)..]);
            done += count;
            cursor += count;
        }
        return done;
    }

    public override bool Skip(int frames, ref long cursor, bool loop)
    {
        cursor += frames;
        if (cursor < _frames)
            return true;
        if (!loop || _frames == 0)
            return false;
        cursor %= _frames;
        return true;
    }

    private static void Widen(ReadOnlySpan<short> from, Span<float> to)
    {
        const float unit = 1f / short.MaxValue;
        int i = 0;
        // Each vector of shorts widens into two of floats; the loop below takes the remainder.
        for (; i <= from.Length - Vector<short>.Count; i += Vector<short>.Count)
        {
            Vector.Widen(new Vector<short>(from[i..]), out var first, out var second);
            (Vector.ConvertToSingle(first) * unit).CopyTo(to[i..]);
            (Vector.ConvertToSingle(second) * unit).CopyTo(to[(i + Vector<int>.Count)..]);
        }
        for (; i < from.Length; i++)
            to[i] = from[i] * unit;
    }
}
