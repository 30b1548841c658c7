namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>The course of a race on a track.</summary>
    public static partial class Racing
    {
        public static readonly Topic<int> UPDATE_NUMBER_OF_LAPS = new("UpdateNumberOfLaps");

        /// <summary>The longest times that earn one, two and three stars.</summary>
        public static readonly Topic<(TimeSpan OneStar, TimeSpan TwoStars, TimeSpan ThreeStars)> UPDATE_TIME_ATTACK = new("UpdateTimeAttack");
        public static readonly Topic SET_FREE_RIDE = new("SetFreeRide");
        public static readonly Topic START_COUNTDOWN = new("StartCountDown");
        public static readonly Topic START_RACE = new("StartRace");

        /// <summary>Since the start.</summary>
        public static readonly Topic<TimeSpan> UPDATE_RACE_TIME = new("UpdateRaceTime");
        public static readonly Topic<TimeSpan> LAP_COMPLETED = new("LapCompleted");

        /// <summary>A part of the track has been left out; the lap goes on from there.</summary>
        public static readonly Topic CHECKPOINT_MISSED = new("CheckpointMissed");

        /// <summary>The result has been worked out.</summary>
        public static readonly Topic RACE_COMPLETED_SHOW = new("RaceCompletedShow");

        /// <summary>The result is on the screen: time to pay it and to keep the time.</summary>
        public static readonly Topic LOG_RACE_COMPLETE = new("RaceCompletedLog");
    }
}
