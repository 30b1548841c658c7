using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.CarSales.Ownership;
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Multiplayer.Players;
using Movaria.Session.Transfers;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales.Selling;

/// <summary>The sale that waits for its buyer's answer. There is one at a time. What must outlast the game is in <see cref="OpenSale"/>.</summary>
internal sealed record PendingCarSale
{
    public required CarSaleTransactionKey TransactionKey { get; init; }

    public required PlayerId Buyer { get; init; }

    /// <summary>Of the listing that was bought.</summary>
    public required int ListingRevision { get; init; }

    public required VehicleController SoldCar { get; init; }

    public required MultiplayerCarSaleVehicleIdentity SoldVehicle { get; init; }

    /// <summary>What the seller drives next. It is chosen and made beforehand, so that the handover can't fail by it.</summary>
    public required MultiplayerCarSaleFallbackSelection FallbackSelection { get; init; }

    public required PreparedCar Fallback { get; init; }

    public required byte[] PayloadBytes { get; init; }

    /// <summary>In real seconds.</summary>
    public required double CreatedAtSeconds { get; init; }

    /// <summary>Of the latest delivery.</summary>
    public required int PayloadNonce { get; init; }

    public required Transfer Delivery { get; init; }

    /// <summary>When the payload was last on its way.</summary>
    public required double LastSentAtSeconds { get; init; }

    /// <summary>Without the first delivery.</summary>
    public int RetryAttempts { get; init; }

    public int SalePrice => TransactionKey.SalePrice;
}
