using System.Globalization;
using Movaria.Game.Economy;
using Movaria.Game.Garage.Resale;

namespace Movaria.Game.Multiplayer.CarSales.Popups;

/// <summary>Why a price is refused: the key of a text, and the number in it.</summary>
internal readonly record struct PriceFault(string Key, int Bound = 0);

/// <summary>Checks what the seller asks.</summary>
internal static class MultiplayerCarSalePriceBounds
{
    /// <returns>Null for a price that will do.</returns>
    public static PriceFault? ValidateSellerEnteredPrice(int enteredPrice, int minimumPrice) =>
        enteredPrice < 1 ? new("SALE_PRICE_POSITIVE_ERROR")
        : enteredPrice < minimumPrice ? new("SALE_PRICE_MINIMUM_ERROR", minimumPrice)
        : null;

    /// <summary>The same for what stands in the field.</summary>
    public static PriceFault? TryParseAndValidatePrice(string input, int minimumPrice, out int price)
    {
        price = 0;
        if (input.Length == 0 || !input.All(char.IsAsciiDigit))
            return new("INVALID_NUMBER_ERROR");
        return int.TryParse(input, NumberStyles.None, CultureInfo.InvariantCulture, out price)
            ? ValidateSellerEnteredPrice(price, minimumPrice)
            : new("SALE_PRICE_MAX_ERROR", int.MaxValue);
    }

    /// <summary>The worth of a car as it comes from the shop.</summary>
    public static bool TryResolveMinimumPrice(CurrencyType catalogCurrency, float catalogPrice, out int minimumPrice, out string? reason) =>
        TryResolveMinimumPrice(catalogCurrency, catalogPrice, [], out minimumPrice, out reason);

    /// <summary>The whole worth of a car in money, with all that was put into it. What has no price of its own doesn't count.</summary>
    public static bool TryResolveMinimumPrice(
        CurrencyType catalogCurrency,
        float catalogPrice,
        IEnumerable<MultiplayerCarSalePriceComponent> customizationPrices,
        out int minimumPrice,
        out string? reason
    )
    {
        (minimumPrice, reason) = (0, null);
        if (!(catalogPrice > 0))
            reason = "Catalog price must be positive.";
        else if (!MultiplayerCarSaleMinimumPriceEstimator.TryConvertPrice(catalogCurrency, catalogPrice, out int catalogue, out _))
            reason = $"Catalog currency '{catalogCurrency}' is unsupported for multiplayer car sale pricing.";
        else if (catalogue + customizationPrices.Sum(ValueOf) is <= int.MaxValue and var sum)
            minimumPrice = (int)sum;
        else
            reason = "Minimum sale price exceeds supported range.";
        return reason is null;

        static long ValueOf(MultiplayerCarSalePriceComponent component) =>
            MultiplayerCarSaleMinimumPriceEstimator.TryConvertPrice(component.CurrencyType, component.Price, out int price, out _) ? price : 0;
    }
}
