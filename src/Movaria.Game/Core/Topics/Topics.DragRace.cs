using Movaria.Game.Core;

namespace Movaria.Game;

public static partial class Topics
{
    /// <summary>What a drag race demands of the controls.</summary>
    public static partial class DragRace
    {
        public static readonly Topic OPPONENT_DISCONNECTED = new("dragRaceOpponentDisconnected");
        public static readonly Topic<bool> LEFT_RIGHT_INPUT_STATE = new("dragRaceLeftRightInputState");
        public static readonly Topic<bool> SHOULD_DRIVE_MODE_BE_ENFORCED = new("dragRaceShouldDriveModeBeEnforced");
        public static readonly Topic<bool> CAR_IN_PARKING = new("dragRaceShouldParkModeBeEnforced");
        public static readonly Topic DRAG_RACE_START = new("dragRaceDragRaceStart");
        public static readonly Topic DRAG_RACE_ON_COUTDOWN_OVER = new("dragRaceDragRaceOnCountdownOver");

        /// <summary>The player has challenged somebody.</summary>
        public static readonly Topic DRAG_INVITATION_SENT = new("dragRaceInvitationSent");
        public static readonly Topic DRAG_INVITATION_ACCEPTED = new("dragRaceInvitationAccepted");
        public static readonly Topic<DragRaceResults> DRAG_RACE_DONE = new("dragRaceDragRaceDone");
    }
}
