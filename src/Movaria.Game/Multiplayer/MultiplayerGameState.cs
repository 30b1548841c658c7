using Movaria.Game.Livery.Moderation;
using Movaria.Game.Loading;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer;

/// <summary>Driving freely through a city together with others. They see the car's livery, so it is checked before.</summary>
public sealed class MultiplayerGameState() : SessionGameState(GameStateID.Multiplayer), IStateEnterGuard
{
    private const string ModerationUnavailableMessage = "LIVERY_NOT_CHECKED",
        ModerationBlockedMessage = "LIVERY_BLOCKED_IN_SESSION";

    public override string TitleKey => "MULTIPLAYER";

    public override bool RoamsFreely => true;

    public override bool WearsCar => true;

    public async Task<bool> CanEnterStateAsync()
    {
        using var popups = new LiveryModerationPopupFlow();
        var result = await Game.Get<LiveryModerationService>().CheckCurrentVehicleAsync(LiveryModerationMode.Multiplayer);
        popups.Complete(result, ModerationBlockedMessage, ModerationUnavailableMessage);
        return result.IsAllowed;
    }

    internal override async Task Join(LoadRun load)
    {
        var sessions = load.Get<NetworkSessionManager>();
        var invites = load.Get<SessionInvites>();
        await sessions.JoinSession(Wanted(load.Configuration, invites.AreWaiting), load.Cancel);
        LevelManager.Instance.SetMap(sessions.Map);
        // Whoever is asked to come must be able to find the room.
        string password = load.Configuration.Multiplayer.Password ?? "";
        invites.SendQueued(sessions.RoomName, password, load.Configuration.Multiplayer.Region ?? "", load.Cancel).Forget();
    }

    internal static SessionConfiguration Wanted(GameStateConfiguration choice, bool expectsFriends)
    {
        var room = choice.Multiplayer;
        if (!string.IsNullOrEmpty(room.RoomName))
            return new SessionConfiguration
            {
                SessionName = room.RoomName,
                Password = room.Password ?? "",
                DisableClientSessionCreation = true,
            };

        if (!SceneNames.GetSceneIndex(choice.SceneName, out int scene))
            throw new LoadException($"Failed to get scene index for scene {choice.SceneName}");
        return new SessionConfiguration
        {
            // Friends who come later need a room that isn't full of strangers by then.
            SessionName = expectsFriends && !room.Private ? SessionConfiguration.NewName() : "",
            SceneIndex = scene,
            LanguageCode = room.LanguageCode,
            Private = room.Private,
            Password = room.Private ? room.Password ?? "" : "",
        };
    }
}
