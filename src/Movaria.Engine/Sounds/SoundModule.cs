using Movaria.Engine.Window;
using Movaria.Sound;
using Movaria.Sound.Mixing;
using Movaria.Sound.Spatial;

namespace Movaria.Engine.Sounds;

/// <summary>Plays the mix as it is heard from the current <see cref="Viewpoint"/>. In scripted plays it is recorded instead.</summary>
public sealed class SoundModule : FrameModule, IDisposable
{
    private readonly GameHost _game;
    private readonly PictureModule _picture;
    private readonly Clock _time;
    private readonly Outlet _outlet;
    private Movement _ears;

    public SoundModule(GameHost game, GameOptions options, PictureModule picture, Clock time, Log log)
    {
        (_game, _picture, _time) = (game, picture, time);
        _outlet =
            options.IsScripted ? Outlet.Recording
            : options.Display == DisplayKind.Window ? Outlet.Device
            : Outlet.None;
        Library = new SoundLibrary(Path.Combine(options.ContentFolder, "sounds"), _outlet);
        Library.Unreadable += (name, reason) => log.Warning($"The sound \"{name}\" can't be played: {reason}");
        Recorder = options.IsScripted ? new SoundRecorder(Mixer) : null;
    }

    public AudioEngine Mixer { get; } = new();

    public SoundLibrary Library { get; }

    /// <summary>Only while a script plays.</summary>
    public SoundRecorder? Recorder { get; }

    internal List<Voice> Voices { get; } = [];

    /// <summary>Turns the speakers on, if this game has any. All groups must exist by now.</summary>
    public void Open()
    {
        if (_outlet != Outlet.Device)
            return;

        Mixer.Open();
        Task.Run(Library.PreloadAll).Forget();
    }

    public void Dispose()
    {
        Mixer.Dispose();
        Library.Dispose();
        Recorder?.Dispose();
    }

    // A game that stands still behind other windows must not drone on.
    protected internal override void BeginFrame() => Mixer.Master[MixParameter.Volume] = _game.IsStandingStill ? Decibels.Silence : 0;

    protected internal override void EndFrame()
    {
        if (_picture.Current?.Transform is { } head)
            Mixer.Listener = new Listener(head.Position, _ears.Follow(head.Position, _time.Delta), head.Forward, head.Up);
        foreach (var voice in Voices)
            voice.Follow();

        if (_outlet == Outlet.None)
            Mixer.PassInSilence(_time.RealDelta);
        Mixer.Update(_time.RealDelta);
        Recorder?.Record(_time.RealDelta);
    }
}
