using System.Diagnostics;
using Movaria.Sound.Speech;

namespace Movaria.Sound.Tests;

public class SpeechTests
{
    /// <summary>Hears a note for as long as somebody listens, as fast as he likes.</summary>
    private sealed class Note : IMicrophone
    {
        private int _read;

        public bool IsThere => true;

        public bool Start() => true;

        public void Stop() { }

        public int Read(Span<float> samples)
        {
            if (_read > SpeechCodec.SampleRate)
                return 0;
            for (int i = 0; i < samples.Length; i++)
                samples[i] = 0.3f * MathF.Sin(_read++ * 440 * MathF.Tau / SpeechCodec.SampleRate);
            return samples.Length;
        }

        public void Dispose() { }
    }

    [Fact]
    public void WhatIsSaidIsHeard_AlsoWhenPacketsGetLostComeTwiceOrAreNoSpeech()
    {
        using var desk = new SpeechDesk(new Note());
        desk.IsRecording = true;
        var packets = new List<byte[]>();
        Wait(() =>
        {
            while (desk.TryTake(out byte[]? packet))
                packets.Add(packet!);
            return packets.Count >= 50;
        });
        desk.IsRecording = false;
        // 44 bytes for 20 ms, on average.
        Assert.InRange(packets.Average(packet => packet.Length), 10, 90);

        double loudness = Say(new SpeechSource(), packets, without: 5);
        // The lost one is filled in: as loud as it was said.
        Assert.InRange(loudness, 0.1, 0.3);

        var (random, hostile) = (new Random(1), new SpeechSource());
        for (int i = 0; i < 2000; i++)
        {
            byte[] nonsense = new byte[random.Next(SpeechCodec.LongestPacket)];
            random.NextBytes(nonsense);
            byte number = (byte)random.Next(256);
            Wait(() => desk.Hear(hostile, number, nonsense));
        }

        // Everybody else is heard as before.
        Assert.InRange(Say(new SpeechSource(), packets, without: 3), 0.1, 0.3);

        double Say(SpeechSource source, List<byte[]> said, byte without)
        {
            for (byte i = 0; i < 12; i++)
            {
                if (i == without)
                    continue;
                byte number = i;
                // Each comes twice.
                Wait(() => desk.Hear(source, number, said[number]));
                Wait(() => desk.Hear(source, number, said[number]));
            }

            long cursor = 0;
            float[] first = new float[1],
                heard = new float[48_000 / 50 * 11];
            Wait(() => source.Read(first, ref cursor, false) == 1 && source.IsSpeaking);
            Thread.Sleep(200);
            source.Read(heard, ref cursor, false);
            return Math.Sqrt(heard.Skip(heard.Length / 4).Average(sample => sample * sample));
        }

        static void Wait(Func<bool> until)
        {
            for (var time = Stopwatch.StartNew(); !until(); Thread.Sleep(5))
                Assert.True(time.Elapsed.TotalSeconds < 20, "nothing is heard");
        }
    }
}
