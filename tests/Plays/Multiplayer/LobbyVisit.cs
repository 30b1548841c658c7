using Movaria.Plays.Menus;

namespace Movaria.Plays.Multiplayer;

internal sealed class LobbyVisit : ScreenVisit
{
    public override async Task Walk(Player player, Func<string, Task> look)
    {
        await player.Click("Multiplayer");
        await look("lobby");
        await player.Click("SessionPrivate");
        await look("lobby-for-friends");
        await player.Click("SessionPrivate");
        await player.Click("Back");
        await player.Wait(Tempo.Panel.Seconds);
    }
}
