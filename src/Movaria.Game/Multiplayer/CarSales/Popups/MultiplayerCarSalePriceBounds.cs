using System.Globalization;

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
}
