namespace Movaria.Sound.Speech;

/// <summary>Gives single samples at <see cref="SpeechCodec.SampleRate"/>. All but <see cref="IsThere"/> runs on the thread of speech.</summary>
public interface IMicrophone : IDisposable
{
    bool IsThere { get; }

    /// <summary>False if it can't be used just now.</summary>
    bool Start();

    void Stop();

    /// <summary>Returns how many there were.</summary>
    int Read(Span<float> samples);
}
