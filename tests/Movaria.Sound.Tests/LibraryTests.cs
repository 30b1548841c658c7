using Movaria.SoundTool;
using Movaria.SoundTool.Rendering;

namespace Movaria.Sound.Tests;

public sealed class LibraryTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("movaria-");
    private readonly AudioEngine _audio = new();

    public LibraryTests() => OggFile.Write(Path.Combine(_folder.FullName, "tone.ogg"), new StereoBuffer(4).Add(Ear.Wave(110, 4)), loops: true);

    public void Dispose()
    {
        _audio.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void A_streamed_file_ends_on_time_or_repeats_without_a_seam()
    {
        using var library = new SoundLibrary(_folder.FullName, Outlet.Recording);
        Assert.Equal(4, library.SecondsOf("tone"), 0.001);
        var once = _audio.Play(library.Open("tone")!, _audio.Master, new PlayOptions { Volume = -60 });
        _audio.Play(library.Open("tone", loop: true)!, _audio.Master);

        _audio.Hear(3.9);
        Assert.True(_audio.IsPlaying(once));
        Assert.InRange(_audio.Hear(0.2).WorstBend(), 0, 0.02f);
        Assert.False(_audio.IsPlaying(once));
        Assert.InRange(_audio.Hear(0.2).Level().Loudness, -15, -6);
    }

    [Fact]
    public void A_streamed_file_that_nobody_heard_for_long_goes_on_without_a_seam()
    {
        using var library = new SoundLibrary(_folder.FullName, Outlet.Recording);
        _audio.Play(library.Open("tone", loop: true)!, _audio.Master);
        _audio.Hear(1.3);
        _audio.PassInSilence(30);

        // It fades in first.
        _audio.Hear(0.1);
        Assert.InRange(_audio.Hear(6).WorstBend(), 0, 0.02f);
    }

    [Fact]
    public void For_a_device_a_file_is_opened_on_another_thread()
    {
        using var library = new SoundLibrary(_folder.FullName, Outlet.Device);
        _audio.Play(library.Open("tone")!, _audio.Master);
        Assert.True(SpinWait.SpinUntil(() => !_audio.Hear(0.02).Level().IsSilent, TimeSpan.FromSeconds(30)));
        _audio.Dispose();
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("damaged")]
    public void An_unreadable_file_is_named_once(string name)
    {
        File.WriteAllText(Path.Combine(_folder.FullName, "damaged.ogg"), "no sound at all");
        using var library = new SoundLibrary(_folder.FullName, Outlet.Recording);
        List<string> named = [];
        library.Unreadable += (file, _) => named.Add(file);

        Assert.Null(library.Open(name));
        Assert.Null(library.Open(name));
        Assert.Equal([name], named);
    }
}
