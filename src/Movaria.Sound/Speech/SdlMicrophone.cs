/*
 * Records mono float samples from the default recording device through an SDL audio stream. The
 * speech thread of SpeechDesk calls Start, then Read until too little has come in, and Stop when
 * recording ends. A null _stream means closed, which Read and Stop both accept.
 */
using Movaria.Sound.Output;
using SDL;

namespace Movaria.Sound.Speech;

/// <summary>The system's default microphone. It is open only while somebody speaks, as the system shows the player.</summary>
public sealed unsafe class SdlMicrophone : IMicrophone
{
    private SDL_AudioStream* _stream;

    public bool IsThere
    {
        get
        {
            if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                return false;
            int count = 0;
            var devices = SDL3.SDL_GetAudioRecordingDevices(&count);
            SDL3.SDL_free(devices);
            bool isThere = count > 0 && !SdlOutput.HasNoSoundCard();
            // Undoes the init above. SDL counts these, so audio that was started elsewhere keeps
            // running.
            SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            return isThere;
        }
    }

    public bool Start()
    {
        if (SdlOutput.HasNoSoundCard())
            return false;
        var format = new SDL_AudioSpec
        {
            format = SDL3.SDL_AUDIO_F32,
            channels = 1,
            freq = SpeechCodec.SampleRate,
        };
        _stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &format, null, IntPtr.Zero);
        // The device opens paused, so without the resume no samples would arrive.
        return _stream != null && SDL3.SDL_ResumeAudioStreamDevice(_stream);
    }

    public void Stop()
    {
        if (_stream != null)
            SDL3.SDL_DestroyAudioStream(_stream);
        _stream = null;
    }

    public int Read(Span<float> samples)
    {
        // All or nothing: 320 samples need 1280 bytes waiting, else the answer is 0, which ends
        // the caller's loop until its next round.
        if (_stream == null || SDL3.SDL_GetAudioStreamAvailable(_stream) < samples.Length * sizeof(float))
            return 0;
        fixed (float* start = samples)
            return Math.Max(0, SDL3.SDL_GetAudioStreamData(_stream, (IntPtr)start, samples.Length * sizeof(float))) / sizeof(float);
    }

    public void Dispose() => Stop();
}
