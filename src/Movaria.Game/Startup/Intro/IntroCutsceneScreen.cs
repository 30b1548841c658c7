using Movaria.Cars.Design;
using Movaria.Game.Audio;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Startup.Intro;

/// <summary>A short film, drawn while it runs. A clip is a piece of it.</summary>
internal abstract class IntroClip : Element
{
    /// <summary>Seconds that it lasts.</summary>
    public abstract float Length { get; }

    protected float Now { get; private set; }

    public void Show(float now)
    {
        Now = now;
        Invalidate();
    }
}

/// <summary>
/// Greets a new player while the game gets ready behind it. Any key ends it, but not before
/// the game could use the time.
/// </summary>
public sealed class IntroCutsceneScreen : Component
{
    private const string StarOfTheFilm = "fulmina";
    private const float LongestFrame = 0.1f;

    [Inject]
    private Devices _devices;

    [Inject]
    private Strings _strings;

    [Inject]
    private CarDesigns _designs;

    [Inject]
    private Dispatcher _dispatcher;

    private readonly TaskCompletionSource _finished = new();
    private readonly Element _view = new Element().Named("Intro");
    private KeyHints _hint = null!;
    private IntroClip[] _clips = [];
    private int _currentClipIndex;
    private float _elapsed;
    private bool _done;

    /// <summary>Ends with the last clip, whether it has been seen or skipped. The last picture stays until this is destroyed.</summary>
    public Task Finished => _finished.Task;

    /// <summary>Set once the game has started behind it.</summary>
    public bool CanSkip { get; set; }

    protected override void OnCreated()
    {
        _clips = [Road(), new NameClip(_strings.Get("MENU_TAGLINE"))];
        _view.Solid = true;
        _view.Add(Plates.Ground(Palette.Ink));
        Object.Add(new Screen { Content = _view, Depth = ScreenDepth.Loading });
        AudioManager.InstanceOrNull?.Play(AudioElementID.Garage_Music_Loop, manner: new() { FadeIn = 0.4f });
        PlayClip(0);
        _hint = new KeyHints(_strings, KeyHint.Skip) { Opacity = 0 }.Pin(Anchor.BottomRight, right: Space.Page, bottom: 40);
        _view.Add(_hint);
    }

    protected override void OnFrame()
    {
        if (_done)
            return;

        // The game starts meanwhile: a slow frame holds the film up, and cuts nothing out of it.
        float now = _elapsed += MathF.Min(Time.RealDelta, LongestFrame);
        if (CanSkip && _devices.WasAnythingPressed)
            End();
        else if (now >= _clips[_currentClipIndex].Length)
            OnClipEnd();
        else
            _clips[_currentClipIndex].Show(now);
        if (CanSkip && _hint.Opacity == 0)
            _hint.FadeTo(1, Tempo.Slow);
    }

    private RoadClip Road()
    {
        var clip = new RoadClip();
        Paint().Forget();
        return clip;

        async Task Paint() => clip.CarAhead = await _dispatcher.InBackground(() => CarAtNight.From(_designs.Get(StarOfTheFilm)));
    }

    private void OnClipEnd()
    {
        if (_currentClipIndex < _clips.Length - 1)
            PlayClip(_currentClipIndex + 1);
        else
            End();
    }

    private void End()
    {
        _done = true;
        _hint.Visible = false;
        _finished.SetResult();
    }

    private void PlayClip(int index)
    {
        if (index > 0)
            _clips[index - 1].RemoveFromParent();
        (_currentClipIndex, _elapsed) = (index, 0);
        _view.Insert(1, _clips[index]);
    }
}
