using Movaria.Game.Economy;

namespace Movaria.Game.Garage.Resale;

/// <summary>Something that its owner has put into a car, with what it cost him.</summary>
/// <param name="Source">The kind of it: "VisualPart", "Paint", "Livery" …</param>
/// <param name="Id">That of its price.</param>
/// <param name="HasPriceData">False if it doesn't count; <paramref name="SkipReason"/> then says why.</param>
public readonly record struct MultiplayerCarSalePriceCandidate(
    string Source,
    string Id,
    bool HasPriceData,
    CurrencyType CurrencyType,
    float Price,
    string? SkipReason
)
{
    public static MultiplayerCarSalePriceCandidate Priced(string? source, string? id, CurrencyType currency = CurrencyType.Soft, float price = 0) =>
        new(source ?? "", id ?? "", true, currency, price, null);

    public static MultiplayerCarSalePriceCandidate Skipped(string? source, string? id, string reason) =>
        new(source ?? "", id ?? "", false, CurrencyType.Soft, 0, reason);
}
