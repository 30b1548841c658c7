using Movaria.Game.Core;
using Movaria.Game.Online.Accounts;

namespace Movaria.Game.Online;

/// <summary>
/// Brings the online services up behind the game, signs the player in, and passes on each frame and whether he is at the
/// game. Nobody waits for it.
/// </summary>
public sealed class GameRoot : Manager<GameRoot>
{
    private const float ShortestPause = 10,
        LongestPause = 300;

    [Inject]
    private SocialModule _socialModule;

    [Inject]
    private ILoginModule _loginModule;

    [Inject]
    private GameAnalytics _analytics;

    [Inject]
    private GameFaultlog _faultlog;

    [Inject]
    private AppLifecycle _lifecycle;

    private bool _isInitialized;

    protected override void OnCreated()
    {
        _lifecycle.OnPauseChanged += OnPauseChanged;
        Begin().Forget();
    }

    protected override void OnDestroyed() => _lifecycle.OnPauseChanged -= OnPauseChanged;

    protected override void OnFrame()
    {
        if (_isInitialized)
            _socialModule.Update(Time.RealDelta);
    }

    // On a desktop both are the same: the player has turned to another window.
    private void OnPauseChanged(bool isPaused)
    {
        if (!_isInitialized)
            return;
        _socialModule.OnApplicationFocus(!isPaused);
        _socialModule.OnApplicationPause(isPaused);
    }

    private async Task Begin()
    {
        await _socialModule.Initialize();
        _isInitialized = true;
        await _analytics.Initialize();
        await _faultlog.Initialize();
        // A server that is away comes back, and the player shouldn't have to start anew for it.
        for (float pause = ShortestPause; (await _loginModule.Login(UntilDestroyed)).HasFailed; pause = Math.Min(pause * 2, LongestPause))
            await Wait.RealSeconds(pause, UntilDestroyed);
    }
}
