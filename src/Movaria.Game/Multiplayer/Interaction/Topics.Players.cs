using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;

namespace Movaria.Game;

public static partial class Topics
{
    public static partial class Multiplayer
    {
        /// <summary>The player wants to do something with this one.</summary>
        internal static readonly Topic<NetworkPlayer> INTERACT_WITH_PLAYER_BUTTON = new("multiplayerInteractWithPlayerButton");

        /// <summary>A player can be challenged from now on: his car is there.</summary>
        internal static readonly Topic<NetworkCar> LOBBY_PLAYER_SPAWNED = new("multiplayerLobbyPlayerSpawned");

        internal static readonly Topic<NetworkCar> PLAYER_CAR_BLIP_CLICKED = new("minimapPlayerBlipClicked");
    }
}
