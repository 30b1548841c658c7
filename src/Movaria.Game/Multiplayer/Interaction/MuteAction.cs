using Movaria.Game.Multiplayer.Players;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>Spares the player what another one writes and says, until one of them leaves.</summary>
internal sealed class MuteAction() : PlayerAction(PlayerActionPlace.Mute, Symbol.VolumeOff)
{
    public override string TextKey(NetworkPlayer player) => player.IsMuted ? "UNMUTE_PLAYER" : "MUTE_PLAYER";

    public override void Press(NetworkPlayer player, string source) => player.IsMuted = !player.IsMuted;
}
