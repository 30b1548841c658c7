using System.Diagnostics;
using Movaria.Sound.Speech;

namespace Movaria.Game.Multiplayer.Voice;

/// <summary>Hears one long note: a play has no microphone.</summary>
internal sealed class HummingMicrophone : IMicrophone
{
    private const float Hertz = 220;

    private long _start;
    private int _read;

    public bool IsThere => true;

    public bool Start()
    {
        (_start, _read) = (Stopwatch.GetTimestamp(), 0);
        return true;
    }

    public void Stop() { }

    public int Read(Span<float> samples)
    {
        if (Stopwatch.GetElapsedTime(_start).TotalSeconds * SpeechCodec.SampleRate < _read + samples.Length)
            return 0;
        for (int i = 0; i < samples.Length; i++)
            samples[i] = 0.2f * MathF.Sin(_read++ * Hertz * MathF.Tau / SpeechCodec.SampleRate);
        return samples.Length;
    }

    public void Dispose() { }
}
