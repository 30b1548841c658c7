using SDL;

namespace Movaria.Sound.Tests;

public sealed class DeviceTests
{
    [Fact]
    public void A_device_pulls_the_sound_and_one_that_stalls_is_opened_anew()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        using var audio = new AudioEngine();
        Assert.True(audio.Open());
        var voice = audio.Play(Ear.Sine(110, 0.3), audio.Master);

        // Seconds go by for the game in which the device has asked for nothing.
        for (int i = 0; i < 4; i++)
            audio.Update(3);

        Assert.True(SpinWait.SpinUntil(HasEnded, TimeSpan.FromSeconds(30)));
        Assert.Equal(0, audio.Faults);

        bool HasEnded()
        {
            audio.Update(0);
            return !audio.IsPlaying(voice);
        }
    }
}
