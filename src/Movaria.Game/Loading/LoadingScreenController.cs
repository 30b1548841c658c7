using Movaria.Game.Audio;
using Movaria.Game.Loading.LoadingScreen;

namespace Movaria.Game.Loading;

/// <summary>Covers the window while a level is built. What it holds (the world undrawn, input, sound) ends with it.</summary>
public sealed class LoadingScreenController : Manager<LoadingScreenController>
{
    public const float HideAnimationDuration = 0.3f;

    private static readonly Motion Fade = new(HideAnimationDuration, Ease.InOut);

    [Inject]
    private PictureModule _picture;
    private LoadingView _view = null!;
    private IDisposable? _cover,
        _mute;

    public static bool IsShowing => InstanceOrNull is not null;

    /// <param name="percentage">From 0 to 1. The bar never goes back.</param>
    public void UpdateLoadingBar(float percentage) => _view.Bar.Reach(percentage);

    internal async Task Show(bool instant, CancellationToken cancel)
    {
        if (_cover is not null)
            return;

        _mute ??= AudioManager.InstanceOrNull?.MuteMaster(UntilDestroyed);
        if (instant)
            _view.Opacity = 1;
        else
            await FadeTo(1, _view, cancel);

        _cover = _picture.Covered.Take(UntilDestroyed);
    }

    internal async Task Hide(CancellationToken cancel)
    {
        UpdateLoadingBar(1);
        _cover?.Dispose();
        _cover = null;
        // The level's first picture is slow, because the driver compiles its shaders: it is drawn while still hidden.
        await Wait.NextFrame(cancel);
        await Wait.NextFrame(cancel);
        _mute?.Dispose();
        _mute = null;
        await FadeTo(0, _view, cancel);
    }

    /// <summary>Ends when the fade does: in long frames the interface moves on more slowly than the clock.</summary>
    internal static async Task FadeTo(float opacity, Element cover, CancellationToken cancel)
    {
        const float longest = 3;
        cover.FadeTo(opacity, Fade);
        await Wait.RealSeconds(Fade.Seconds, cancel);
        if (!IsThere())
            await Wait.Until(IsThere, longest, cancel);

        bool IsThere() => MathF.Abs(cover.Opacity - opacity) < 0.02f;
    }

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        _view = new LoadingView { Opacity = 0 };
        Object.Add(new Screen { Content = _view, Depth = ScreenDepth.Loading });
        Object.Add(new LoadingBackgroundPicker { Holder = _view.Background });
        Object.Add(new LoadingGamemodeDisplayHandler { Text = _view.Mode });
        Object.Add(new LoadingScreenTipHandler { Text = _view.Tip });
    }
}
