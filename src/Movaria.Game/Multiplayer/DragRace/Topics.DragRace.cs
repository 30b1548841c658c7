using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Wire;

namespace Movaria.Game;

public static partial class Topics
{
    // The course of a race, from the challenge to the way back.
    public static partial class DragRace
    {
        /// <summary>The player wants to challenge somebody. The second value says where he chose him.</summary>
        internal static readonly Topic<(NetworkPlayer Invited, string Source)> SELECT_STAKE = new("dragRaceSelectStake");

        /// <summary>3, 2 and 1 half a second apart, and 0 for the start itself.</summary>
        public static readonly Topic<int> COUNTDOWN = new("dragRaceCountdown");

        /// <summary>The result is still to come: the opponent is on his way.</summary>
        public static readonly Topic LOCAL_PLAYER_FINISHED = new("dragRaceLocalPlayerFinished");

        /// <summary>The player wants to race once more.</summary>
        public static readonly Topic RACE_AGAIN = new("dragRaceRaceAgain");
        public static readonly Topic OPPONENT_WANTS_REMATCH = new("dragRaceOpponentWantsRematch");
        public static readonly Topic REMATCH_STARTED = new("dragRaceRematchStarted");

        /// <summary>The player has had enough.</summary>
        public static readonly Topic DRAG_EXIT_MINIGAME = new("dragRaceDragExitMinigame");
        public static readonly Topic DRAG_OPPONENT_BOUND = new("dragRaceDragStartMinigame");

        /// <summary>Where the flag starter of this race stands.</summary>
        public static readonly Topic<Pose> DRAG_RACE_PLACE_FLAG_GIRL = new("dragRaceDragRacePlaceFlagGirl");

        /// <summary>In km/h, whenever it has risen.</summary>
        public static readonly Topic<int> MAX_SPEED_CHANGED = new("dragRaceMaxSpeedChanged");
        public static readonly Topic MOVE_CARS_TO_START = new("dragRaceMoveCarsToStart");
        public static readonly Topic START_SPORTSMAN_TREE = new("dragRaceStartSportsmanTree");
        public static readonly Topic GREEN_LIGHT = new("dragRaceGreenLight");
        internal static readonly Topic<(PlayerId Player, bool IsBusy)> DRAG_PLAYER_BUSY_STATE = new("dragRaceDragPlayerBusyState");
        public static readonly Topic<bool> DRAG_LOCAL_BUSY_STATE = new("dragRaceDragLocalBusyState");
        internal static readonly Topic<DragRaceInvitationPayload> INVITATION_RECEIVED = new("dragRaceInvitationReceived");
        internal static readonly Topic INVITATION_CANCELLED = new("dragRaceInvitationCancelled");

        /// <summary>The player's challenge was refused or not answered, with the name of the other one.</summary>
        internal static readonly Topic<string> INVITATION_DECLINED = new("dragRaceInvitationDeclined");

        /// <summary>An agreed race won't take place.</summary>
        internal static readonly Topic RACE_OFF = new("dragRaceRaceOff");
    }
}
