namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>A race on a track has been driven to its end.</summary>
    public static partial class Racing
    {
        public static readonly Topic RACE_COMPLETED = new("RaceCompleted");

        /// <summary>The player has beaten his own best time on this map.</summary>
        public static readonly Topic<string> RECORD_BROKEN = new("RaceRecordBroken");
    }
}
