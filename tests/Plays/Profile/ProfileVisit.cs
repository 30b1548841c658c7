/*
 * Walks through the friends list, the profile, the question before an account is deleted, the
 * sign-in screen and the lobby's friends, and hands look a name at each stop, every step starting
 * from the screen that the one before it has left.
 */
using Movaria.Game.Multiplayer.Lobby;
using Movaria.Game.Profile;
using Movaria.Plays.Menus;

namespace Movaria.Plays.Profile;

internal sealed class ProfileVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        await player.Click("TopFriends");
        await look("friends");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Click("TopProfile");
        await look("profile");
        await player.Click("Delete");
        await look("delete-account");
        // Declining leaves the account as it is, and the walk goes on from the profile.
        await player.Click("PopupNo");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Open<SignInOpening>();
        await look("sign-in");
        await player.Click("Guest");
        await player.Wait(Tempo.Panel.Seconds);
        await player.Open<LobbyFriendsOpening>();
        await look("lobby-friends");
        await player.Press(Key.Escape);
        await player.Wait(Tempo.Panel.Seconds);
    }
}
