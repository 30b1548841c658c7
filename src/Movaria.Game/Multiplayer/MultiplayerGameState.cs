using Movaria.Game.Livery.Moderation;
using Movaria.Game.Loading;
using Movaria.Game.Menus;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;
using Movaria.Services;

namespace Movaria.Game.Multiplayer;

/// <summary>Driving freely through a city together with others. They see the car's livery, so it is checked before.</summary>
public sealed class MultiplayerGameState() : SessionGameState(GameStateID.Multiplayer), IStateEnterGuard
{
    private const string ModerationUnavailableMessage = "LIVERY_NOT_CHECKED",
        ModerationBlockedMessage = "LIVERY_BLOCKED_IN_SESSION";

    public override string TitleKey => "MULTIPLAYER";

    public override bool RoamsFreely => true;

    public override bool WearsCar => true;

    public override void OnGivenUp() => Game.Get<DragRaceEvents>().Quit();

    public async Task<bool> CanEnterStateAsync(CancellationToken givenUp)
    {
        using var popups = new LiveryModerationPopupFlow(givenUp);
        var result = await Game.Get<LiveryModerationService>().CheckCurrentVehicleAsync(LiveryModerationMode.Multiplayer);
        popups.Complete(result, ModerationBlockedMessage, ModerationUnavailableMessage);
        return result.IsAllowed;
    }

    public override void OnEnterState()
    {
        // Whoever follows an invitation learns the city only in the room.
        if (string.IsNullOrEmpty(Configuration.Multiplayer.RoomName))
            Game.Log.Info($"{Configuration.MapName} : {Configuration.DayTime}");
        base.OnEnterState();
    }

    public override void OnExitState()
    {
        Game.Get<SessionEvents>().PlayerQuitRoom();
        base.OnExitState();
        HideFromFriends().Forget();
    }

    internal override async Task Join(LoadRun load)
    {
        await Enter(load, Wanted(load.Configuration, load.Get<SessionInvites>().Waiting));
        // An invitation names no map.
        string map = load.Configuration.MapName;
        if (load.Configuration.GivenCar == "" && Departure.SelectedCarLacks(map) is { } lack)
            throw new LoadException($"The selected car won't do for {map}") { TextKey = lack };
    }

    /// <summary>Whoever is asked to come finds the player in the city.</summary>
    internal override void OnSessionJoined(LoadRun load)
    {
        var session = load.Get<NetworkSessionManager>().RequireRunner();
        var room = load.Configuration.Multiplayer;
        // Only an invitation leads into a private room: some have no password but their name.
        load.Get<PlayerPresence>().JoinMultiplayer(new PresenceData { Roomname = session.IsPrivate ? "" : session.RoomName });
        load.Get<SessionInvites>().SendQueued(session.RoomName, room.Password ?? "", room.Region ?? "", load.Cancel).Forget();
        load.Get<SessionEvents>().PlayerEnteredRoom();
    }

    internal static SessionConfiguration Wanted(GameStateConfiguration choice, string[] invited)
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
            SessionName = invited.Length > 0 && !room.Private ? SessionConfiguration.NewName() : "",
            Invited = invited,
            SceneIndex = scene,
            LanguageCode = room.LanguageCode,
            Private = room.Private,
            Password = room.Private ? room.Password ?? "" : "",
        };
    }

    /// <summary>Also withdraws the invitations.</summary>
    private async Task HideFromFriends()
    {
        try
        {
            await Game.Get<PlayerPresence>().ExitMultiplayer();
        }
        catch (Exception e) when (e is CallFailed or InvalidOperationException)
        {
            // Their lists show him as playing until his last sign of life is old.
            Game.Log.Warning($"[Multiplayer] Friends weren't told that the player has left: {e.Message}");
        }
    }
}
