using Movaria.Game.Multiplayer.Interaction;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Navigation;

namespace Movaria.Game.Multiplayer.DragRace.Screens;

/// <summary>Challenges somebody from the list of players or from the map.</summary>
internal sealed class ChallengePlayerAction() : PlayerAction(PlayerActionPlace.Challenge, Symbol.FlagCheckered)
{
    public override string TextKey(NetworkPlayer player) => "DRAG_CHALLENGE";

    public override bool IsOffered(NetworkPlayer player) => Game.Get<DragRaces>().MayRace(player);

    public override bool IsAvailable(NetworkPlayer player) => Game.Get<DragRaces>().CanChallenge(player);

    public override void Press(NetworkPlayer player, string source)
    {
        Game.World.Find<MinimapManager>()?.TryTurnOff();
        Game.Get<Messenger>().Publish(Topics.DragRace.SELECT_STAKE, (player, source));
    }
}
