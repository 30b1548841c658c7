using Movaria.Game.Garage.Resale;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>All lines about sales begin alike, so that they are found in a long log. The players are told nothing of a refusal.</summary>
internal static class CarSaleLog
{
    public const string Prefix = MultiplayerCarSaleMinimumPriceEstimator.LogPrefix;

    public static void NoteSale(this Log log, string line) => log.Info($"{Prefix} {line}");
}
