using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;
using Movaria.Session;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>Tells the player who comes and who leaves.</summary>
internal sealed class PlayerNotices(Strings strings)
{
    public void Watch(NetworkPlayerSpawner players, NetworkSessionManager sessions)
    {
        players.OnPlayerSpawned += player =>
        {
            if (!player.IsMine && !player.AlreadyAnnounced.Value)
                Show(player.Nickname, "CONNECTED", isGood: true);
        };
        players.OnPlayerDespawned += player =>
        {
            // When a room ends, all in it lose each other, and most meet again at once.
            if (player.Session.State == SessionState.Joined)
                Show(player.Nickname, "DISCONNECTED", isGood: false);
        };
        sessions.HostLeft += host => Show(PlayerData.AsShown(host.Name), "DISCONNECTED", isGood: false);
    }

    private void Show(string name, string key, bool isGood) =>
        LevelManager.Instance.UI.Alive?.Notification.Show($"{name} {strings.Get(key)}", isGood);
}
