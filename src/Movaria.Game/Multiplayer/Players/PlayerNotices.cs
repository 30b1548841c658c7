using Movaria.Game.States;
using Movaria.Session;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Tells the player who comes and who leaves.</summary>
internal sealed class PlayerNotices(Strings strings)
{
    public void Watch(NetworkPlayerSpawner players)
    {
        players.OnPlayerSpawned += player =>
        {
            if (!player.IsMine && !player.AlreadyAnnounced.Value)
                Show(player, "CONNECTED", isGood: true);
        };
        players.OnPlayerDespawned += player =>
        {
            // At the end of a session nobody has left: all lose each other.
            if (player.Session.State == SessionState.Joined)
                Show(player, "DISCONNECTED", isGood: false);
        };
    }

    private void Show(NetworkPlayer player, string key, bool isGood) =>
        LevelManager.Instance.UI.Alive?.Notification.Show($"{player.Nickname} {strings.Get(key)}", isGood);
}
