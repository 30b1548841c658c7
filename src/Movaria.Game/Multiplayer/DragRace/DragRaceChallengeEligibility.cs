using System.Diagnostics.CodeAnalysis;
using Movaria.Game.Multiplayer.CarSales;
using Movaria.Game.Multiplayer.CarSales.Popups;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>Who may challenge whom. Nameplates ask in each frame, so nothing here may cost memory.</summary>
internal static class DragRaceChallengeEligibility
{
    public static bool CanShowIncomingChallengePopup() => !CarSalePopup.IsModalOpen;

    /// <summary>Somebody who isn't there has nothing for sale.</summary>
    public static bool CanInitiatorChallenge(NetSession session, PlayerId initiator) =>
        session.Find(initiator) is null || MultiplayerCarSaleEligibility.CanInitiateDragRaceChallenge(SaleOf(session, initiator));

    public static bool CanTargetBeChallenged(NetSession session, PlayerId target) =>
        session.Find(target) is not null && MultiplayerCarSaleEligibility.CanReceiveDragRaceChallenge(SaleOf(session, target));

    public static bool CanChallenge(NetSession session, PlayerId initiator, PlayerId target) =>
        CanInitiatorChallenge(session, initiator) && CanTargetBeChallenged(session, target);

    public static bool CanAcceptPendingChallenge(NetSession session, PlayerId accepter, PlayerId requester) =>
        session.Find(requester) is not null
        && CanAcceptPendingChallenge(CanTargetBeChallenged(session, accepter), CanInitiatorChallenge(session, requester));

    public static bool CanAcceptPendingChallenge(bool accepterCanReceiveChallenge, bool requesterCanInitiateChallenge) =>
        accepterCanReceiveChallenge && requesterCanInitiateChallenge;

    /// <summary>A player can be challenged through his car as well.</summary>
    public static bool TryResolveTarget(Replica? target, [NotNullWhen(true)] out NetworkPlayer? networkPlayer)
    {
        networkPlayer = target switch
        {
            { IsAlive: false } => null,
            NetworkCar car => car.Session.FindOf<NetworkPlayer>(car.Owner),
            _ => target as NetworkPlayer,
        };
        return networkPlayer is not null;
    }

    private static CarSaleEligibilityInput SaleOf(NetSession session, PlayerId player)
    {
        var listing = session.FindOf<SaleListing>(player);
        return new()
        {
            IsSellerListed = listing is { ActiveCarForSale.Value: true },
            ListedCar = listing?.ListedCarForSale.Value ?? default,
            SellerActiveCar = session.FindOf<NetworkPlayer>(player)?.Car.Value ?? default,
        };
    }
}
