/*
 * Announces laps, times and phases of a race; those without a type argument are bare signals.
 */
namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The course of a track race.</summary>
    public static class Racing
    {
        public static readonly Topic<int> UPDATE_NUMBER_OF_LAPS = new("UpdateNumberOfLaps");
        public static readonly Topic START_COUNTDOWN = new("StartCountDown");
        public static readonly Topic<TimeSpan> UPDATE_RACE_TIME = new("UpdateRaceTime");
        public static readonly Topic SET_FREE_RIDE = new("SetFreeRide");
        /// <summary>
        /// Carries a TimeSpan, as UPDATE_RACE_TIME does, so the compiler doesn't notice if the two
        /// are mixed up.
        /// </summary>
        public static readonly Topic<TimeSpan> LAP_COMPLETED = new("LapCompleted");
        public static readonly Topic RACE_COMPLETED = new("RaceCompleted");
        public static readonly Topic RACE_COMPLETED_SHOW = new("RaceCompletedShow");
    }
}
