using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Voice;
using Movaria.Game.Online.Friends;
using Movaria.Game.States;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Players;

/// <summary>
/// Tells the player who comes and who leaves: each of the others once, however often he takes away what he shares, and nobody
/// who is muted.
/// </summary>
internal sealed class PlayerNotices(Strings strings, VoiceChat voices)
{
    private readonly HashSet<PlayerId> _known = [];

    public void Watch(NetworkPlayerSpawner players, NetworkSessionManager sessions)
    {
        sessions.Joined += session =>
        {
            // Who is there already has been noticed before this.
            session.Closed += _ => _known.Clear();
            session.PlayerLeft += (player, _) =>
            {
                if (_known.Remove(player.Id) && !voices.IsMuted(player.Id))
                    Show(player.Name, "DISCONNECTED", isGood: false);
            };
        };
        players.OnPlayerSpawned += player =>
        {
            if (!player.IsMine && _known.Add(player.Owner) && !player.AlreadyAnnounced.Value && !voices.IsMuted(player.Owner))
                Show(player.Nickname, "CONNECTED", isGood: true);
        };
        sessions.HostLeft += host => Show(host.Name, "DISCONNECTED", isGood: false);
    }

    private void Show(string name, string key, bool isGood) =>
        LevelManager.Instance.UI.Alive?.Notification.Show($"{PlayerData.AsShown(name)} {strings.Get(key)}", isGood);
}
