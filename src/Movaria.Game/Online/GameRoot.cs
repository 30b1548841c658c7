using Movaria.Game.Online.Accounts;

namespace Movaria.Game.Online;

/// <summary>Brings the online services up behind the game, signs the player in, and calls them in each frame. Nobody waits for it.</summary>
public sealed class GameRoot : Manager<GameRoot>
{
    [Inject]
    private SocialModule _socialModule;

    [Inject]
    private ILoginModule _loginModule;

    private bool _isInitialized;

    protected override void OnCreated() => Begin().Forget();

    protected override void OnFrame()
    {
        if (_isInitialized)
            _socialModule.Update(Time.RealDelta);
    }

    private async Task Begin()
    {
        await _socialModule.Initialize();
        _isInitialized = true;
        await _loginModule.Login(UntilDestroyed);
    }
}
