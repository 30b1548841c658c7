/*
 * Adds up what a car and its extras are worth in soft currency and derives the least price from
 * that. Both TryEstimateMinimumPrice overloads lead to Estimate, which converts the catalogue
 * price and then each candidate with TryConvertPrice, sums them and applies the multiplier. A
 * catalogue price that can't be converted, or a result beyond int, fails the whole estimate,
 * whereas a bad candidate is only skipped. The estimate is filled in either way, with the reason
 * and the log lines; they reach the log only through LogEstimate.
 */
using System.Globalization;
using Movaria.Game.Economy;

namespace Movaria.Game.Garage.Resale;

/// <param name="CalculatedValue">What the car and all that was put into it are worth, in money.</param>
/// <param name="MinimumPrice">The least that another player may be asked for it; 0 if it can't be told.</param>
/// <param name="Reason">Why it can't be told.</param>
/// <param name="LogLines">How it came about.</param>
public sealed record MultiplayerCarSaleMinimumPriceEstimate(
    string BaseCarId,
    bool Success,
    int CalculatedValue,
    int MinimumPrice,
    string? Reason,
    IReadOnlyList<MultiplayerCarSaleMinimumPriceEntry> Entries,
    IReadOnlyList<string> LogLines
);

/// <summary>What one candidate has added to the value, or why it added nothing.</summary>
public readonly record struct MultiplayerCarSaleMinimumPriceEntry(
    string Source,
    string Id,
    bool Included,
    CurrencyType CurrencyType,
    float Price,
    int ConvertedSoftPrice,
    string? SkipReason
)
{
    public static MultiplayerCarSaleMinimumPriceEntry CreateIncluded(
        string source,
        string id,
        CurrencyType currency,
        float price,
        int convertedSoftPrice
    ) => new(source, id, true, currency, price, convertedSoftPrice, null);

    /// <summary>
    /// Currency and prices are mere fillers here, so check Included before reading them.
    /// </summary>
    public static MultiplayerCarSaleMinimumPriceEntry Skipped(string source, string id, string reason) =>
        new(source, id, false, CurrencyType.Soft, 0, 0, reason);
}

/// <summary>What a car is worth when one player sells it to another, and the least that he may ask.</summary>
public static class MultiplayerCarSaleMinimumPriceEstimator
{
    public const float DefaultMinimumPriceMultiplier = 0.5f;

    /// <summary>In a sale a coin is worth more than elsewhere: whoever paid in coins doesn't lose by it.</summary>
    public const int HardCurrencySoftMultiplier = 1000;

    public const string LogPrefix = "[CAR-SALE]";

    private const string OutOfRange = "Minimum sale price exceeds supported range.";

    public static bool TryEstimateMinimumPrice(
        string? baseCarId,
        CurrencyType catalogCurrency,
        float catalogPrice,
        IReadOnlyList<MultiplayerCarSalePriceCandidate>? customizationCandidates,
        out MultiplayerCarSaleMinimumPriceEstimate estimate
    ) => TryEstimateMinimumPrice(baseCarId, catalogCurrency, catalogPrice, customizationCandidates, DefaultMinimumPriceMultiplier, out estimate);

    public static bool TryEstimateMinimumPrice(
        string? baseCarId,
        CurrencyType catalogCurrency,
        float catalogPrice,
        IReadOnlyList<MultiplayerCarSalePriceCandidate>? customizationCandidates,
        float minimumPriceMultiplier,
        out MultiplayerCarSaleMinimumPriceEstimate estimate
    )
    {
        // A missing car id doesn't fail the estimate, since the id serves only to label the result
        // and its lines.
        estimate = Estimate(
            Named(baseCarId, "<unknown>"),
            catalogCurrency,
            catalogPrice,
            customizationCandidates ?? [],
            ResolveMinimumPriceMultiplier(minimumPriceMultiplier)
        );
        return estimate.Success;
    }

    /// <summary>
    /// NaN, infinity, zero and negative values silently become the default. There is no upper
    /// limit: 1.5 is accepted and puts the minimum above the car's value.
    /// </summary>
    public static float ResolveMinimumPriceMultiplier(float multiplier) =>
        float.IsFinite(multiplier) && multiplier > 0 ? multiplier : DefaultMinimumPriceMultiplier;

    /// <summary>Rounded up, and never beyond what a price can be.</summary>
    public static bool TryConvertPrice(CurrencyType currency, float price, out int softPrice, out string? reason)
    {
        (softPrice, reason) = (0, null);
        // Written as a negation so that NaN is refused as well; "price <= 0" would let it pass.
        // Zero is refused too, so a free extra is listed as skipped, and a free catalogue car gets
        // no estimate.
        if (!(price > 0))
            reason = "Price must be positive";
        else if (currency is not (CurrencyType.Soft or CurrencyType.Hard))
            reason = $"Currency '{currency}' unsupported";
        else
            softPrice = ToInt(MathF.Ceiling(price * (currency == CurrencyType.Hard ? HardCurrencySoftMultiplier : 1)));
        // On failure softPrice stays 0 and reason is set, on success reason is null. A soft price
        // of 99.2 gives 100, a hard one of 2.5 gives 2500.
        return reason is null;
    }

    /// <summary>
    /// The invariant culture keeps the decimal point the same whatever the player's language; 0.126
    /// becomes 0.13 and 5 stays 5.
    /// </summary>
    public static string FormatPrice(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>For whoever wonders where a price comes from.</summary>
    public static void LogEstimate(MultiplayerCarSaleMinimumPriceEstimate estimate, Log log)
    {
        foreach (string line in estimate.LogLines)
            log.Info(line);
    }

    private static MultiplayerCarSaleMinimumPriceEstimate Estimate(
        string car,
        CurrencyType currency,
        float price,
        IReadOnlyList<MultiplayerCarSalePriceCandidate> candidates,
        float multiplier
    )
    {
        List<string> lines = [];
        List<MultiplayerCarSaleMinimumPriceEntry> entries = [];
        // Without a catalogue price there is no basis for a sum, so the candidates aren't looked
        // at and the entries stay empty.
        if (!TryConvertPrice(currency, price, out int catalogue, out string? fault))
        {
            Note($"base={car} price={FormatPrice(price)} currency={currency} failed reason={fault}");
            return Result(0, fault);
        }

        Note($"base={car} price={FormatPrice(price)} soft={catalogue} currency={currency}");
        // A long, because two amounts that each fit an int may not fit together. The limit is
        // checked after each addition, so the sum never gets far beyond it.
        long total = catalogue;
        foreach (var candidate in candidates)
        {
            var (source, id) = (Named(candidate.Source, "Unknown"), Named(candidate.Id, "<empty>"));
            string? reason = candidate.HasPriceData ? null : Named(candidate.SkipReason, "Missing price data");
            int soft = 0;
            // A candidate without price data keeps its own reason and isn't converted. For the
            // others the conversion sets the reason, which is null if it succeeds.
            if (reason is not null || !TryConvertPrice(candidate.CurrencyType, candidate.Price, out soft, out reason))
            {
                entries.Add(MultiplayerCarSaleMinimumPriceEntry.Skipped(source, id, reason!));
                Note($"skip source={source} id={id} reason={reason}");
                continue;
            }

            total += soft;
            // The sum isn't capped but given up, because a capped value would be too low. The
            // estimate then has a value of 0, with the entries made so far.
            if (total > int.MaxValue)
            {
                Note($"total base={car} failed reason={OutOfRange}");
                return Result(0, OutOfRange);
            }

            entries.Add(MultiplayerCarSaleMinimumPriceEntry.CreateIncluded(source, id, candidate.CurrencyType, candidate.Price, soft));
            Note(
                $"candidate source={source} id={id} included converted={soft} currency={candidate.CurrencyType} price={FormatPrice(candidate.Price)}"
            );
        }

        // With a catalogue price of 10000 soft, an extra of 2.5 hard and the default multiplier,
        // the total is 12500 and the minimum 6250. A double holds the total exactly, so the check
        // below sees the product before it is narrowed to a float.
        double product = (double)multiplier * total;
        // Only a multiplier above 1 can lead here, as the total itself fits an int. That is why
        // the value is still reported and only the minimum is missing.
        if (product > int.MaxValue)
        {
            Note($"minimum base={car} failed reason={OutOfRange}");
            return Result((int)total, OutOfRange);
        }

        // A product just below the limit may become 2147483648 as a float, as 2147483600 does;
        // ToInt brings it back to the largest int.
        int minimum = ToInt(MathF.Ceiling((float)product));
        Note($"total base={car} soft={total}");
        Note($"minimum base={car} soft={minimum} multiplier={FormatPrice(multiplier)}");
        return Result((int)total, null) with { MinimumPrice = minimum };

        void Note(string line) => lines.Add($"{LogPrefix} {line}");

        // Success follows from the missing reason, so the two can't contradict each other. The
        // minimum is 0 unless the caller sets it afterwards, which only the successful path does.
        MultiplayerCarSaleMinimumPriceEstimate Result(int value, string? reason) => new(car, reason is null, value, 0, reason, entries, lines);
    }

    private static string Named(string? name, string otherwise) => string.IsNullOrWhiteSpace(name) ? otherwise : name;

    // A float has no 2147483647: the next one above it would wrap round.
    private static int ToInt(float value) => value >= int.MaxValue ? int.MaxValue : (int)value;
}
