using Movaria.Game.Core;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What the rest of the game hears of a drag race.</summary>
    public static partial class DragRace
    {
        public static readonly Topic OPPONENT_DISCONNECTED = new("dragRaceOpponentDisconnected");

        /// <summary>The race or its result has taken too long, and the strip is free for others. Nobody loses his stake by this.</summary>
        public static readonly Topic TIME_IS_UP = new("dragRaceTimeIsUp");
        public static readonly Topic DRAG_RACE_START = new("dragRaceDragRaceStart");

        /// <summary>The player has challenged somebody.</summary>
        public static readonly Topic DRAG_INVITATION_SENT = new("dragRaceInvitationSent");
        public static readonly Topic DRAG_INVITATION_ACCEPTED = new("dragRaceInvitationAccepted");
        public static readonly Topic<DragRaceResults> DRAG_RACE_DONE = new("dragRaceDragRaceDone");
    }
}
