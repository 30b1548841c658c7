using Concentus;
using Concentus.Enums;

namespace Movaria.Sound.Speech;

/// <summary>Opus for speech: 20 ms in each packet, some 45 bytes.</summary>
public static class SpeechCodec
{
    /// <summary>Of what is recorded. Speech has nothing above half of it.</summary>
    public const int SampleRate = 16_000;

    public const int LongestPacket = 200;

    internal const int RecordedSamples = SampleRate / 50;
    internal const int PlayedSamples = AudioFormat.SampleRate / 50;

    private const int BitsPerSecond = 18_000;

    // The game brings no native library, and shall not take any that lies about.
    static SpeechCodec() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    internal static IOpusEncoder CreateEncoder()
    {
        var encoder = OpusCodecFactory.CreateEncoder(SampleRate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        (encoder.Bitrate, encoder.SignalType) = (BitsPerSecond, OpusSignal.OPUS_SIGNAL_VOICE);
        return encoder;
    }

    internal static IOpusDecoder CreateDecoder() => OpusCodecFactory.CreateDecoder(AudioFormat.SampleRate, 1);
}
