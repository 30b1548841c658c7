using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Session;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>Who may challenge whom: nobody races in a car that he is selling.</summary>
internal static class DragRaceChallengeEligibility
{
    public static bool CanShowIncomingChallengePopup() => !CarSalePopup.IsModalOpen;

    public static bool CanInitiatorChallenge(NetSession session, PlayerId initiator) => MayRace(session, initiator);

    public static bool CanTargetBeChallenged(NetSession session, PlayerId target) => MayRace(session, target);

    public static bool CanChallenge(NetSession session, PlayerId initiator, PlayerId target) =>
        CanInitiatorChallenge(session, initiator) && CanTargetBeChallenged(session, target);

    public static bool CanAcceptPendingChallenge(NetSession session, PlayerId accepter, PlayerId requester) =>
        CanTargetBeChallenged(session, accepter) && CanInitiatorChallenge(session, requester);

    private static bool MayRace(NetSession session, PlayerId player) =>
        session.Find(player) is not null && session.FindOf<SaleListing>(player) is not { ActiveCarForSale.Value: true };
}
