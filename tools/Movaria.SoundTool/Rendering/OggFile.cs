using OggVorbisEncoder;

namespace Movaria.SoundTool.Rendering;

/// <summary>Writes Ogg Vorbis, a tenth of the size of a WAV file.</summary>
public static class OggFile
{
    private const int ChunkFrames = 4096;

    /// <summary>The encoder swallows half a block at the start, which would cut off the attack of every click.</summary>
    private const int LostFrames = 1024;

    /// <param name="loops">Leads in with the sound's own end, so that the seam is coded as well as the middle.</param>
    /// <param name="quality">0.1 is small, 0.5 is transparent for most ears.</param>
    public static void Write(string path, StereoBuffer sound, bool loops = false, float quality = 0.5f)
    {
        // Written beside the target first: a crash never leaves half a file under the real name.
        string unfinished = path + ".part";
        using (var file = File.Create(unfinished))
            Encode(file, [WithLeadIn(sound.Left, loops), WithLeadIn(sound.Right, loops)], quality);
        File.Move(unfinished, path, overwrite: true);
    }

    private static void Encode(Stream file, float[][] samples, float quality)
    {
        var info = VorbisInfo.InitVariableBitRate(2, AudioFormat.SampleRate, quality);
        var ogg = new OggStream(1);
        ogg.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        ogg.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        ogg.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        WritePages(ogg, file, force: true);

        var encoder = ProcessingState.Create(info);
        int frames = samples[0].Length;
        for (int at = 0; at <= frames; at += ChunkFrames)
        {
            int count = Math.Min(ChunkFrames, frames - at);
            if (count > 0)
                encoder.WriteData(samples, count, at);
            if (at + ChunkFrames > frames)
                encoder.WriteEndOfStream();
            while (!ogg.Finished && encoder.PacketOut(out var packet))
            {
                // After a sharp attack near the end the encoder counts too far; a loop must end to the sample.
                int position = Math.Min(packet.GranulePosition, frames - LostFrames);
                ogg.PacketIn(new OggPacket(packet.PacketData, packet.EndOfStream, position, packet.PacketNumber));
                WritePages(ogg, file, force: false);
            }
        }
        WritePages(ogg, file, force: true);
    }

    private static float[] WithLeadIn(float[] channel, bool loops)
    {
        var samples = new float[LostFrames + channel.Length];
        channel.CopyTo(samples, LostFrames);
        if (loops)
            channel.AsSpan(^Math.Min(LostFrames, channel.Length)..).CopyTo(samples.AsSpan(LostFrames - Math.Min(LostFrames, channel.Length)));
        return samples;
    }

    private static void WritePages(OggStream ogg, Stream file, bool force)
    {
        while (ogg.PageOut(out var page, force))
        {
            file.Write(page.Header, 0, page.Header.Length);
            file.Write(page.Body, 0, page.Body.Length);
        }
    }
}
