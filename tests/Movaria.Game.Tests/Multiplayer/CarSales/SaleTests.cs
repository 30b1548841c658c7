using Movaria.Game.Multiplayer.CarSales.Payload;

namespace Movaria.Game.Tests.Multiplayer.CarSales;

public sealed class SaleTests
{
    [Theory]
    [InlineData(MultiplayerCarSalePurchaseIntent.Drive)]
    [InlineData(MultiplayerCarSalePurchaseIntent.SendToGarage)]
    public void CarAndMoneyChangeHandsOnce(string intent)
    {
        using var games = new SaleGames();
        int before = games.SellersMoney;
        games.List();
        games.Ask(intent);

        Assert.True(games.Run(10, () => games.IsSold), string.Join('\n', games.Log));

        Assert.Equal((SaleGames.Price, before + SaleGames.Price), (SaleGames.BuyersMoney - games.MoneyLeft, games.SellersMoney));
        Assert.Equal("pip", Assert.Single(games.Bought).baseCarId);
    }
}
