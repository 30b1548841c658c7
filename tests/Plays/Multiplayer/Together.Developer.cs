using Movaria.Game.Developer;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Joining;
using Movaria.Game.Multiplayer.Players;

namespace Movaria.Plays.Multiplayer;

// Developers jump through the session.
internal sealed partial class Together
{
    private void JumpByTools(Player player)
    {
        var strip = DragRaceSetup.AllIn(player.Game.Get<NetworkSessionManager>().Runner!).First();
        var tools = player.Game.Get<DeveloperMode>().Tools;
        var nextStart = tools.OfType<CycleDragSpawnPoints>().Single();
        foreach (var start in (Pose[])[strip.PositionA, strip.PositionB])
        {
            nextStart.Run();
            player.Check("a tool puts the car on a drag strip's next start", Vector3.Distance(_hostCar.Transform.Position, start.Position) < 1);
        }

        tools.OfType<TeleportToPlayers>().Single().Run();
        float distance = Vector3.Distance(_hostCar.Transform.Position, _guestCar.Transform.Position);
        player.Check($"and another one beside the friend ({distance:0.0} m)", distance is > 2 and < 9);
    }
}
