using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.Chat;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Voice;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>Comes into a room. Only then does its map load, behind the same loading screen.</summary>
internal sealed class JoinSessionStep(SessionGameState state) : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        // They have to hear everybody from the first moment on.
        load.Get<NetworkPlayerSpawner>();
        load.Get<TextChatManager>();
        load.Get<DragRaces>();
        load.Get<VoiceChat>();
        return state.Join(load);
    }
}

internal sealed class SessionJoinedStep(SessionGameState state) : ILoadSceneStep
{
    public Task Run(LoadRun load)
    {
        state.OnSessionJoined(load);
        return Task.CompletedTask;
    }
}

/// <summary>A step that works on the room's map, which nobody knows before. It ends at once if the session does.</summary>
internal sealed class JoinedMapStep(Func<string, ILoadSceneStep> make) : ILoadSceneStep
{
    public async Task Run(LoadRun load)
    {
        var sessions = load.Get<NetworkSessionManager>();
        var session = sessions.RequireRunner();
        using var stay = CancellationTokenSource.CreateLinkedTokenSource(load.Cancel);
        session.Closed += Stop;
        try
        {
            await make(load.Configuration.SceneName).Run(load with { Cancel = stay.Token });
        }
        catch (OperationCanceledException) when (!load.Cancel.IsCancellationRequested)
        {
            sessions.RequireRunner();
            throw;
        }
        finally
        {
            session.Closed -= Stop;
        }

        void Stop(string reason)
        {
            // Who leaves by himself has begun another load.
            if (reason != "")
                stay.Cancel();
        }
    }
}
