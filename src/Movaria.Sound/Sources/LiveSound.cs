namespace Movaria.Sound.Sources;

/// <summary>An endless sound that is computed while it plays, in steps so short that its controls seem to glide.</summary>
public abstract class LiveSound(int stepFrames) : SoundSource
{
    public sealed override int Read(Span<float> destination, ref long cursor, bool loop)
    {
        int step = stepFrames * Channels;
        for (int at = 0; at < destination.Length; at += step)
            RenderStep(destination.Slice(at, Math.Min(step, destination.Length - at)));
        return destination.Length / Channels;
    }

    public sealed override bool Skip(int frames, ref long cursor, bool loop) => true;

    protected abstract void RenderStep(Span<float> output);
}
