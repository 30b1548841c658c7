using Movaria.Game.Menus;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Navigation;
using Movaria.Game.States;

namespace Movaria.Game.Multiplayer.Interaction;

/// <summary>Takes the player beside the other's car, free of charge.</summary>
internal sealed class TeleportAction() : PlayerAction(PlayerActionPlace.Teleport, Symbol.Navigation)
{
    public override string TextKey(NetworkPlayer player) => "TELEPORT";

    public override bool IsAvailable(NetworkPlayer player) =>
        Game.Get<PlayerActions>() is var actions
        && !actions.IsBusy(player)
        && Game.Get<NetworkPlayerSpawner>().LocalPlayer is { } own
        && !actions.IsBusy(own);

    public override void Press(NetworkPlayer player, string source) =>
        UIManager.Ask(
            "TELEPORT_TITLE",
            Game.Get<Strings>().Get("TELEPORT_TEXT", player.Nickname),
            "TELEPORT",
            "CANCEL_BUTTON",
            () => IssueTeleportation(player),
            CancellationToken.None,
            () => player.IsAlive && IsAvailable(player)
        );

    private void IssueTeleportation(NetworkPlayer player)
    {
        // A race may have begun since the button was last asked.
        if (!IsAvailable(player) || !Game.Get<PlayerVisit>().TeleportTo(player))
            LevelManager.Instance.UI.Alive?.Notification.Show(Game.Get<Strings>().Get("TELEPORT_NO_ROOM"), false);
        else
            Game.World.Find<MinimapManager>()?.TryTurnOff();
    }
}
