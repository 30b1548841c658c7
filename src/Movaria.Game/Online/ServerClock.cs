using Movaria.Game.Saving;
using Movaria.Services;

namespace Movaria.Game.Online;

/// <summary>Sets the game's clock by the server's, at the start and whenever the player comes back to the game.</summary>
public sealed class ServerClock(InternetTime time, CloudChoice choice, TimeProvider clock, Log log) : IInitializable, IAppEventsHandler
{
    private static readonly TimeSpan ShortestPause = TimeSpan.FromSeconds(10);

    private SocialModule? _socialModule;
    private long? _lastAsked;

    /// <summary>Doesn't wait for the answer: a silent server would hold up the sign-in.</summary>
    public Task Initialize(SocialModule socialModule)
    {
        _socialModule = socialModule;
        Refresh().Forget();
        return Task.CompletedTask;
    }

    public void OnApplicationFocus(bool hasFocus)
    {
        if (hasFocus)
            Refresh().Forget();
    }

    public void OnApplicationPause(bool pauseStatus) => OnApplicationFocus(!pauseStatus);

    private async Task Refresh()
    {
        // Without a server the services ask the machine's own clock.
        if (!choice.IsRemote || _lastAsked is { } last && clock.GetElapsedTime(last) < ShortestPause)
            return;
        _lastAsked = clock.GetTimestamp();
        try
        {
            time.Correct(await _socialModule!.Cloud.CompareClocks());
        }
        catch (CallFailed e)
        {
            log.Info($"[InternetTime] Failed to get time from {choice.ServerAddress?.Host}: {e.Message}");
            log.Info($"[InternetTime] All servers failed: {e.Message}");
        }
    }
}
