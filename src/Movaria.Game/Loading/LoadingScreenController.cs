using Movaria.Game.Audio;
using Movaria.Game.Loading.LoadingScreen;
using Movaria.Game.Menus.Parts;

namespace Movaria.Game.Loading;

/// <summary>Covers the window while a level is built. What it holds (the world undrawn, input, sound) ends with it.</summary>
public sealed class LoadingScreenController : Manager<LoadingScreenController>
{
    [Inject]
    private PictureModule _picture;
    private LoadingView _view = null!;
    private IDisposable? _cover,
        _mute;

    public static bool IsShowing => InstanceOrNull is not null;

    /// <param name="percentage">From 0 to 1. The bar never goes back.</param>
    public void UpdateLoadingBar(float percentage) => _view.Bar.Reach(percentage);

    public void ShowPrivacyPopup()
    {
        _view.Bar.Rests = true;
        (Object.Get<UIPrivacyConsentPopup>() ?? Object.Add(new UIPrivacyConsentPopup())).Show();
    }

    internal async Task Show(bool instant, CancellationToken cancel)
    {
        if (_cover is not null)
            return;

        _mute ??= AudioManager.InstanceOrNull?.MuteMaster(UntilDestroyed);
        if (instant)
            _view.Opacity = 1;
        else
            await Cover.FadeTo(1, _view, cancel);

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
        await Cover.FadeTo(0, _view, cancel);
    }

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        _view = new LoadingView { Opacity = 0 };
        Object.Add(new Screen { Content = _view, Depth = ScreenDepth.Loading });
        Listen(Topics.Policy.PRIVACY_ACCEPTED, () => _view.Bar.Rests = false);
        Object.Add(new LoadingBackgroundPicker { Holder = _view.Background });
        Object.Add(new LoadingGamemodeDisplayHandler { Text = _view.Mode });
        Object.Add(new LoadingScreenTipHandler { Text = _view.Tip });
    }
}
