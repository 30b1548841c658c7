using Movaria.Game.Core;
using Movaria.Game.Online.Accounts;
using Movaria.Services.Requests;

namespace Movaria.Game.Online;

/// <summary>
/// Brings the online services up behind the game, keeps the player signed in, and passes on each frame and whether he is at
/// the game. Nobody waits for it.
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
        _loginModule.OnAccountDeleting += OnAccountDeleting;
        Begin().Forget();
    }

    protected override void OnDestroyed()
    {
        _lifecycle.OnPauseChanged -= OnPauseChanged;
        _loginModule.OnAccountDeleting -= OnAccountDeleting;
    }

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
        await SignIn();
    }

    /// <summary>Who has deleted his account goes on as a new player.</summary>
    private void OnAccountDeleting(EventOperationState state, UserData? user)
    {
        if (state == EventOperationState.Finished)
            SignIn().Forget();
    }

    /// <summary>Friends see him as soon as a server that was away is back, also if he does nothing that needs it.</summary>
    private async Task SignIn()
    {
        for (float pause = ShortestPause; await _loginModule.FindUser(UntilDestroyed) is null; pause = Math.Min(pause * 2, LongestPause))
            await Wait.RealSeconds(pause, UntilDestroyed);
    }
}
