using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;

namespace Movaria.Game;

public static partial class Topics
{
    public static partial class Multiplayer
    {
        /// <summary>The player wants to do something with this one.</summary>
        internal static readonly Topic<NetworkPlayer> INTERACT_WITH_PLAYER_BUTTON = new("multiplayerInteractWithPlayerButton");

        internal static readonly Topic<NetworkCar> PLAYER_CAR_BLIP_CLICKED = new("minimapPlayerBlipClicked");
    }
}
