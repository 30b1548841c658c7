namespace Movaria.Sound.Sources;

/// <summary>Anything a voice can play: a clip in memory, a streamed file or a live synthesiser.</summary>
/// <remarks>Read and Skip run on the audio thread: no locks, no allocation, no exceptions.</remarks>
public abstract class SoundSource
{
    public abstract int Channels { get; }

    /// <summary>Writes interleaved frames and returns how many; fewer than asked for means that the sound has ended.</summary>
    public abstract int Read(Span<float> destination, ref long cursor, bool loop);

    /// <summary>Moves on without making sound, for voices that nobody can hear. Returns false at the end.</summary>
    public abstract bool Skip(int frames, ref long cursor, bool loop);

    /// <summary>Game thread: the voice that played it has ended.</summary>
    public virtual void Release() { }
}
