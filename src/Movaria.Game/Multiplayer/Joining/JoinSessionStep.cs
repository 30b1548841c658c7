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

/// <summary>A step that works on the room's map, which nobody knows before.</summary>
internal sealed class JoinedMapStep(Func<string, ILoadSceneStep> make) : ILoadSceneStep
{
    public Task Run(LoadRun load) => make(load.Configuration.SceneName).Run(load);
}
