using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Navigation;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>Who has which colour on the map. A click on a line leads to that player.</summary>
internal sealed class LegendPlayerList() : LegendTab(place: 1, Symbol.AccountMultiple)
{
    public override string TextKey => "MAP_PLAYERS";

    public override bool IsThere => GameStateManager.Mode is SessionGameState;

    public override Element Build() =>
        new Column(Space.Xs).Holding([.. GameHost.Current.Get<NetworkPlayerSpawner>().Players.Select(LegendPlayerElement)]);

    private static PlayerLine LegendPlayerElement(NetworkPlayer player) =>
        new(player, () => GameHost.Current.Get<Messenger>().Publish(Topics.Multiplayer.INTERACT_WITH_PLAYER_BUTTON, player))
        {
            Name = $"Legend {player.Nickname}",
            Height = 34,
            // There is nothing to do with oneself.
            Inert = player.IsMine,
        };
}
