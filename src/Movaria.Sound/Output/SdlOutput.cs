using SDL;

namespace Movaria.Sound.Output;

/// <summary>Writes interleaved stereo frames into the span.</summary>
internal delegate void SoundCallback(Span<float> output);

/// <summary>Keeps SDL's default device fed. SDL itself moves the stream when the player plugs in headphones.</summary>
/// <remarks>
/// A callback would be simpler, but a garbage collection stops every thread that wants to run managed code, the device's
/// with it. So a thread of our own works a little ahead, and SDL plays what is queued while everything else stands still.
/// </remarks>
internal sealed unsafe class SdlOutput : IDisposable
{
    /// <summary>10.7 ms: the driver may round it up.</summary>
    private const int DeviceFrames = 512;

    /// <summary>20 ms: longer than almost any pause, too short to notice in a driving game.</summary>
    private const int AheadFrames = 960;

    private const int FrameBytes = 2 * sizeof(float);

    private readonly SoundCallback _render;
    private readonly SDL_AudioStream* _stream;
    private readonly Thread _thread;
    private volatile bool _stop;

    private SdlOutput(SoundCallback render, SDL_AudioStream* stream)
    {
        _render = render;
        _stream = stream;
        _thread = new Thread(Run) { IsBackground = true, Name = "Audio mixing" };
        _thread.Start();
        SDL3.SDL_ResumeAudioStreamDevice(stream);
    }

    /// <summary>Returns null when this machine has no usable device.</summary>
    public static SdlOutput? TryOpen(SoundCallback render)
    {
        if (
            (SDL3.SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) & SDL_InitFlags.SDL_INIT_AUDIO) == 0
            && !SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)
        )
            return null;

        if (HasNoSoundCard())
            return null;

        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, DeviceFrames.ToString());
        var format = new SDL_AudioSpec
        {
            format = SDL3.SDL_AUDIO_F32,
            channels = 2,
            freq = AudioFormat.SampleRate,
        };
        var stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, IntPtr.Zero);
        return stream == null ? null : new SdlOutput(render, stream);
    }

    /// <summary>ALSA names a device all the same, and would fill the terminal with errors at each attempt to open it.</summary>
    internal static bool HasNoSoundCard() => SDL3.SDL_GetCurrentAudioDriver() == "alsa" && !Directory.Exists("/dev/snd");

    private void Run()
    {
        SDL3.SDL_SetCurrentThreadPriority(SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);
        Span<float> block = stackalloc float[AudioFormat.BlockFrames * 2];
        while (!_stop)
        {
            int queued = SDL3.SDL_GetAudioStreamQueued(_stream) / FrameBytes;
            for (; queued < AheadFrames; queued += AudioFormat.BlockFrames)
            {
                _render(block);
                fixed (float* samples = block)
                {
                    if (!SDL3.SDL_PutAudioStreamData(_stream, (IntPtr)samples, block.Length * sizeof(float)))
                        break;
                }
            }
            Thread.Sleep(2);
        }
    }

    public void Dispose()
    {
        _stop = true;
        _thread.Join();
        SDL3.SDL_DestroyAudioStream(_stream);
    }
}
