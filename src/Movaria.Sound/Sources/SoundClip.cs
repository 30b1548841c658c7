namespace Movaria.Sound.Sources;

/// <summary>A sound held in memory. Any number of voices can play one clip at once.</summary>
public sealed class SoundClip(float[] samples, int channels) : SoundSource
{
    private readonly int _frames = samples.Length / channels;

    public override int Channels => channels;
    public ReadOnlySpan<float> Samples => samples;

    public override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        int wanted = destination.Length / channels;
        int done = 0;
        while (done < wanted)
        {
            if (cursor >= _frames)
            {
                if (!loop || _frames == 0)
                    break;
                cursor %= _frames;
            }
            int count = (int)Math.Min(wanted - done, _frames - cursor);
            samples.AsSpan((int)cursor * channels, count * channels).CopyTo(destination[(done * channels)..]);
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
}
