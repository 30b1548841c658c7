using Movaria.Game.Developer;
using Movaria.Game.Multiplayer.Joining;

namespace Movaria.Game.Multiplayer.DragRace.Strip;

/// <summary>Puts the player's car on one start after another, strip by strip.</summary>
internal sealed class CycleDragSpawnPoints() : DeveloperTool("Next drag start")
{
    private int _lastIndex;

    public override bool IsOffered => GameHost.Current.Get<NetworkSessionManager>().Runner is not null;

    public static void DebugTeleportToSpawnPoint(int i)
    {
        var game = GameHost.Current;
        DragRaceSetup[] strips = game.Get<NetworkSessionManager>().Runner is { } session ? [.. DragRaceSetup.AllIn(session)] : [];
        if (strips.Length == 0)
        {
            game.Log.Warning("No drag race setups available for debug teleport.");
            return;
        }

        var strip = strips[i / 2 % strips.Length];
        // As for a race: whoever is on foot finds himself at the wheel.
        game.Get<DragRaces>().MakeRacer(raceTime: () => 0).TeleportTo(i % 2 == 0 ? strip.PositionA : strip.PositionB);
    }

    public override void Run() => DebugTeleportToSpawnPoint(_lastIndex++);
}
