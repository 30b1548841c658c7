using Movaria.Game.Online;
using Movaria.Game.Online.Accounts;
using Movaria.Sample.Shared;

namespace Movaria.Sample.Start;

/// <summary>
/// Brings the online services up, signs the user in, and changes from the first scene to the main one. After that it tells
/// the services of each frame, and whether the user is at the window.
/// </summary>
public sealed class GameRoot : Component
{
    public string RootSceneName { get; init; } = SampleScenes.Root;

    public string MainSceneName { get; init; } = SampleScenes.Main;

    [Inject]
    private SocialModule _socialModule;

    [Inject]
    private ILoginModule _loginModule;

    [Inject]
    private GameAnalytics _gameAnalytics;

    [Inject]
    private GameFaultlog _gameFaultlog;

    private bool _socialModuleInitialized;

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        Listen(GameHost.FocusChanged, OnFocusChanged);
    }

    protected override void OnStarted() => Begin().Forget();

    protected override void OnFrame()
    {
        if (_socialModuleInitialized)
            _socialModule.Update(Time.RealDelta);
    }

    // On a desktop both are the same: the user has turned to another window.
    private void OnFocusChanged(bool hasFocus)
    {
        if (!_socialModuleInitialized)
            return;
        _socialModule.OnApplicationFocus(hasFocus);
        _socialModule.OnApplicationPause(!hasFocus);
    }

    private async Task Begin()
    {
        await _socialModule.ReadConfiguration();
        await _socialModule.Initialize();
        _socialModuleInitialized = true;
        await _gameAnalytics.Initialize();
        await _gameFaultlog.Initialize();
        var login = await _loginModule.Login(UntilDestroyed);

        if (!IsLoaded(MainSceneName))
            await World.LoadScene(MainSceneName, SceneMode.Additive, UntilDestroyed);
        World.Find<SplashPanel>()?.Hide();
        foreach (var scene in World.Scenes)
        {
            if (scene.Name == RootSceneName)
                World.Unload(scene);
        }

        if (login.HasFailed)
            World.Find<ErrorPanel>()?.ShowMessage(login);
    }

    private bool IsLoaded(string name)
    {
        foreach (var scene in World.Scenes)
        {
            if (scene.Name == name)
                return true;
        }

        return false;
    }
}
