using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Timing;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>Where a drag race stands for one of its racers, with all that belongs to this phase alone.</summary>
internal abstract class DragRacePhase
{
    /// <summary>It lasts no longer, in the time of the room.</summary>
    public double Until { get; set; } = double.PositiveInfinity;

    /// <summary>Both want to race. The organiser asks for a strip, and then calls the other one there.</summary>
    /// <param name="wanted">Null for who waits to be called.</param>
    public sealed class Agreed(DragRaceSetup? wanted) : DragRacePhase
    {
        public DragRaceSetup? Wanted => wanted;
    }

    /// <summary>At the start, or on the way there, until the other one is ready as well.</summary>
    public sealed class AtLine : DragRacePhase;

    /// <summary>From the first lamp to the result.</summary>
    /// <param name="green">The moment of green, of which there is one for both racers.</param>
    public sealed class Racing(TickTimer green) : DragRacePhase
    {
        public TickTimer Green => green;

        /// <summary>Of the countdown, the last that was shown. At 0 the car is let go.</summary>
        public int Digit { get; set; } = 4;

        /// <summary>Has a time as soon as he is through.</summary>
        public DragRacePlayerResults Own { get; set; }

        /// <summary>This player is through, or has no time left for that.</summary>
        public bool HasFinished { get; set; }

        public DragRacePlayerResults Opponents { get; set; }

        /// <summary>Time is up, and nobody is through.</summary>
        public bool IsOff => HasFinished && Own.Time + Opponents.Time == 0;

        /// <summary>He has been seen in this race, so he has put in his stake.</summary>
        public bool HasOpponentStarted { get; set; }

        /// <summary>He has told how it went for him.</summary>
        public bool HasOpponentFinished { get; set; }

        /// <summary>His result may be there before ours.</summary>
        public bool OpponentWantsRematch { get; set; }
    }

    /// <summary>The result is on the screen.</summary>
    public sealed class Finished : DragRacePhase
    {
        public bool WantsRematch { get; set; }

        public bool OpponentWantsRematch { get; set; }
    }
}
