namespace Movaria.Game.Audio;

/// <summary>
/// Gives every control its sound. Of one frame's cues only the weightiest is heard, and none if the game has answered
/// with a sound of its own: no click comes twice.
/// </summary>
internal sealed class InterfaceCues : Component
{
    // A slider dragged quickly ticks, it doesn't buzz.
    private const float ShortestTick = 0.06f;

    private static readonly AudioElement Hover = new(AudioCategoryID.UI, "interface/hover"),
        Toggle = new(AudioCategoryID.UI, "interface/tab"),
        Slide = new(AudioCategoryID.UI, "interface/slider"),
        Back = new(AudioCategoryID.UI, "interface/back"),
        Denied = new(AudioCategoryID.UI, "interface/locked");

    private static readonly AudioElement[] Stars =
    [
        .. Enumerable.Range(1, 3).Select(i => new AudioElement(AudioCategoryID.UI, $"interface/star-{i}")),
    ];

    [Inject]
    private UiRoot _root;

    private UiCue? _pending;
    private double _lastTick;

    protected override void OnEnabled() => _root.Cued += OnCued;

    protected override void OnDisabled() => _root.Cued -= OnCued;

    protected override void OnLateFrame()
    {
        if (_pending is not { } cue)
            return;

        _pending = null;
        var audio = AudioManager.Instance;
        bool isTick = cue is UiCue.Hover or UiCue.Slide;
        if (audio.LastInterfaceFrame >= Time.Frame - 1 || (isTick && Time.RealNow - _lastTick < ShortestTick))
            return;

        _lastTick = Time.RealNow;
        _ = cue switch
        {
            UiCue.Hover => audio.Play(Hover),
            UiCue.Toggle => audio.Play(Toggle),
            UiCue.Slide => audio.Play(Slide),
            UiCue.Back => audio.Play(Back),
            >= UiCue.FirstStar => audio.Play(Stars[cue - UiCue.FirstStar]),
            UiCue.Denied => audio.Play(Denied),
            UiCue.Open => audio.Play(AudioElementID.UI_Pop_Up_In),
            UiCue.Close => audio.Play(AudioElementID.UI_Pop_Up_Out),
            _ => audio.Play(AudioElementID.UI_Click),
        };
        audio.LastInterfaceFrame = -1; // a cue of ours silences no other
    }

    private void OnCued(UiCue cue)
    {
        if (_pending is null || cue > _pending)
            _pending = cue;
    }
}
