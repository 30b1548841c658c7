using Movaria.Engine.Window;
using Movaria.Game.Multiplayer;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Startup;
using Movaria.Game.States;
using Movaria.Plays.Saving;

namespace Movaria.Plays.Multiplayer;

/// <summary>How two players of a play come together.</summary>
internal static class SessionWords
{
    public const string Password = "sesame";

    /// <summary>A second game, in its garage. It finds the rooms of this one.</summary>
    public static async Task<Player> BringFriend(this Player player)
    {
        var options = player.Game.Get<GameOptions>() with { SaveFolder = Path.Combine(player.SaveFolder, "friend") };
        // A second picture takes as much memory as the first.
        if (!player.Game.Get<Display>().IsEverSeen)
            options = options with { Display = DisplayKind.None };
        var friend = await player.BringOther(() => GameSetup.Create(options));
        ((ScriptedDoor)friend.Game.Get<RoomDoor>()).Neighbours.Add((ScriptedDoor)player.Game.Get<RoomDoor>());
        await friend.Does(guest => guest.Open<GarageOpening>());
        return friend;
    }

    /// <summary>Into the room that all who call this share: the first opens it.</summary>
    /// <param name="car">Any, owned or not; without one that which the records name.</param>
    public static async Task MeetInCity(this Player player, string name, string car = "")
    {
        player.Game.Get<Preferences>().Set(NetworkSessionManager.PLAYER_NICKNAME, name);
        await new SessionOpening { Password = Password, Car = car }.Open(player.Game);
        player.Check($"{name} is in the city", GameStateManager.Instance.CurrentState is MultiplayerGameState);
    }
}
