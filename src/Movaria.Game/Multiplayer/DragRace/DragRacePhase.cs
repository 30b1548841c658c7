using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Timing;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>Where a drag race stands for one of its racers, with all that belongs to this phase alone.</summary>
internal abstract class DragRacePhase
{
    /// <summary>When the phase ends at the latest, in the room's time.</summary>
    public double Until { get; set; } = double.PositiveInfinity;

    /// <summary>Both want to race. The organiser asks for a strip, and then calls the other one there.</summary>
    /// <param name="wanted">The strip that the organiser asks for; null for the racer who waits for his call.</param>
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

        /// <summary>The digit of the countdown that was shown last. At 0 the car may set off.</summary>
        public int Digit { get; set; } = 4;

        /// <summary>This player's result. Its time is 0 until he has finished.</summary>
        public DragRacePlayerResults Own { get; set; }

        /// <summary>This player has finished, or it is too late to do so.</summary>
        public bool HasFinished { get; set; }

        public DragRacePlayerResults Opponents { get; set; }

        /// <summary>Time is up, and nobody has finished.</summary>
        public bool IsOff => HasFinished && Own.Time + Opponents.Time == 0;

        /// <summary>The opponent has been seen in this race, so he has put in his stake.</summary>
        public bool HasOpponentStarted { get; set; }

        /// <summary>The opponent has reported his result.</summary>
        public bool HasOpponentFinished { get; set; }

        /// <summary>The times decide. Whoever leaves before that has lost.</summary>
        public bool AreBothThrough => HasFinished && HasOpponentFinished;

        /// <summary>He may have seen his result, and voted, before this player sees his own.</summary>
        public bool OpponentWantsRematch { get; set; }
    }

    /// <summary>The result is on the screen.</summary>
    public sealed class Finished : DragRacePhase
    {
        public bool WantsRematch { get; set; }

        public bool OpponentWantsRematch { get; set; }
    }
}
