using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>Who may challenge whom.</summary>
internal static class DragRaceChallengeEligibility
{
    public static bool CanShowIncomingChallengePopup() => true;

    public static bool CanInitiatorChallenge(NetSession session, PlayerId initiator) => session.Find(initiator) is not null;

    public static bool CanTargetBeChallenged(NetSession session, PlayerId target) => session.Find(target) is not null;

    public static bool CanChallenge(NetSession session, PlayerId initiator, PlayerId target) =>
        CanInitiatorChallenge(session, initiator) && CanTargetBeChallenged(session, target);

    public static bool CanAcceptPendingChallenge(NetSession session, PlayerId accepter, PlayerId requester) =>
        CanTargetBeChallenged(session, accepter) && CanInitiatorChallenge(session, requester);
}
