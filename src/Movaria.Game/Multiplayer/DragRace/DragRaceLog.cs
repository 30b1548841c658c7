namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>All lines about drag races begin alike, so that they are found in a long log.</summary>
internal static class DragRaceLog
{
    public static void NoteRace(this Log log, string line) => log.Info($"TVX - {line}");
}
