/*
 * Switches whether a player's owner is muted in VoiceChat, and takes sign and text from there too,
 * so that no state is kept here.
 */
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Voice;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>Spares the player what another one writes and says, until one of them leaves.</summary>
internal sealed class MuteAction() : PlayerAction(PlayerActionPlace.Mute, Symbol.VolumeHigh)
{
    public override bool KeepsListOpen => true;

    public override Symbol SymbolOf(NetworkPlayer player) => Game.Get<VoiceChat>().IsMuted(player.Owner) ? Symbol.VolumeOff : base.SymbolOf(player);

    /// <summary>
    /// The text names what a press will do, while the sign shows how things are: a muted player has
    /// VolumeOff and "UNMUTE_PLAYER".
    /// </summary>
    public override string TextKey(NetworkPlayer player) => Game.Get<VoiceChat>().IsMuted(player.Owner) ? "UNMUTE_PLAYER" : "MUTE_PLAYER";

    public override void Press(NetworkPlayer player, string source)
    {
        var voices = Game.Get<VoiceChat>();
        voices.SetMuted(player.Owner, !voices.IsMuted(player.Owner));
    }
}
