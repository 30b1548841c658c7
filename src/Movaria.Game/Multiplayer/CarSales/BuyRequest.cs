using Movaria.Game.Multiplayer.CarSales.Payload;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>Somebody wants the car that he has seen on offer. The answer is the car itself, or <see cref="BuyRefusal"/>.</summary>
/// <param name="BuyerPostPurchaseIntent">One of <see cref="MultiplayerCarSalePurchaseIntent"/>.</param>
internal readonly record struct BuyRequest(int ListingRevision, string BuyerPostPurchaseIntent) : ICall<BuyRequest>
{
    private const int IntentLength = 16;

    public static ushort Number => 1;

    /// <inheritdoc cref="MultiplayerCarSalePurchaseIntent.ShouldReplaceBuyerActiveCarAfterImport"/>
    public bool IsToDrive => MultiplayerCarSalePurchaseIntent.ShouldReplaceBuyerActiveCarAfterImport(BuyerPostPurchaseIntent);

    public static BuyRequest Read(ref WireReader reader) => new(reader.Int(), MultiplayerCarSalePurchaseIntent.Normalize(reader.Text(IntentLength)));

    public void Write(WireWriter writer)
    {
        writer.Int(ListingRevision);
        writer.Text(BuyerPostPurchaseIntent);
    }
}

/// <summary>No car will come: somebody else gets it, or it can't be sold just now.</summary>
internal readonly record struct BuyRefusal : IPlainCall<BuyRefusal>
{
    public static ushort Number => 2;
}
