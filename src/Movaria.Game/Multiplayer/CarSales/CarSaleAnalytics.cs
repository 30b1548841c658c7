/*
 * Builds the analytics events for the steps of a car sale and hands them to the event log. Each
 * builder names its event and adds its own entries, while Build puts the shared ones from the
 * Context in front and drops those without a value. Building sends nothing: the caller passes the
 * finished Payload to SafeLog. Nothing is kept between calls.
 */
using Movaria.Game.Multiplayer.CarSales.Protocol;
using Movaria.Game.Online;

namespace Movaria.Game.Multiplayer.CarSales;

/// <summary>The events of a sale. What a step doesn't know is left out.</summary>
internal static class CarSaleAnalytics
{
    /// <summary>
    /// Stands in for a blank car, stage or answer source, so that these entries are present in the
    /// events that carry them.
    /// </summary>
    private const string Unknown = "unknown";

    public static Payload BuildListedEvent(Context? context) => Build("car_sale_listed", context);

    public static Payload BuildListingViewedEvent(Context? context) => Build("car_sale_listing_viewed", context);

    public static Payload BuildPurchaseStartedEvent(Context? context) => Build("car_sale_purchase_started", context);

    public static Payload BuildBuyerCommitSuccessEvent(Context? context) => Build("car_sale_buyer_commit_success", context);

    public static Payload BuildFinalizedEvent(Context? context) => Build("car_sale_finalized", context);

    /// <param name="ackSource">"fresh", "failure", "cached" or "reconstructed".</param>
    public static Payload BuildAckSentEvent(Context? context, string? ackSource, bool ackSuccess, string? reason = null) =>
        Build("car_sale_ack_sent", context, ("ack_source", Normalize(ackSource)), ("ack_success", Word(ackSuccess)), ("reason", reason));

    /// <summary>
    /// An answer is replayed only for a purchase that succeeded, so ack_success is fixed and there
    /// is no reason to give.
    /// </summary>
    public static Payload BuildAckReplayedEvent(Context? context, string? ackSource) =>
        Build("car_sale_ack_replayed", context, ("ack_source", Normalize(ackSource)), ("ack_success", Word(true)));

    /// <summary>
    /// The count is passed as an int, so even 0 stays in the event.
    /// </summary>
    public static Payload BuildRetrySentEvent(Context? context, int retryCount, string? reason) =>
        Build("car_sale_retry_sent", context, ("retry_count", retryCount), ("is_retry", Word(true)), ("reason", reason));

    public static Payload BuildFailedEvent(Context? context, string? stage, string? reason) =>
        Build("car_sale_failed", context, ("stage", Normalize(stage)), ("reason", reason));

    /// <summary>Never disturbs the sale.</summary>
    public static void SafeLog(in Payload payload) => AnalyticsEvents.LogCarSaleAnalyticsEvent(payload.EventName, payload.Parameters);

    /// <summary>
    /// Takes a null context too: the event then has car_id "unknown", price 0, is_custom "false"
    /// and listing_revision 0, and no player or room ids.
    /// </summary>
    private static Payload Build(string eventName, Context? context, params (string, object?)[] more)
    {
        (string, object?)[] shared =
        [
            ("car_id", Normalize(context?.CarId)),
            ("price", context?.Price ?? 0),
            ("is_custom", Word(context?.IsCustom ?? false)),
            ("listing_revision", context?.ListingRevision ?? 0),
            ("seller_player_id", context?.SellerPlayerId),
            ("buyer_player_id", context?.BuyerPlayerId),
            ("room_id", context?.RoomId),
        ];
        // Keeps ints, zero included, and strings that aren't blank. A value of another type would
        // be dropped without a word, which is why a bool has to go through Word first.
        return new(eventName, [.. shared.Concat(more).Where(entry => entry.Item2 is int || !string.IsNullOrWhiteSpace(entry.Item2 as string))]);
    }

    private static string Normalize(string? value) => string.IsNullOrWhiteSpace(value) ? Unknown : value;

    private static string Word(bool value) => value ? "true" : "false";

    public sealed record Context
    {
        /// <summary>
        /// Reported as "unknown" if blank, whereas blank player and room ids are left out.
        /// </summary>
        public string? CarId { get; init; }

        public int Price { get; init; }

        public bool IsCustom { get; init; }

        /// <summary>0 for a step that doesn't know it.</summary>
        public int ListingRevision { get; init; }

        public string? SellerPlayerId { get; init; }

        public string? BuyerPlayerId { get; init; }

        public string? RoomId { get; init; }

        /// <summary>
        /// Fills in only what the transaction key holds. The caller adds car, room and the like
        /// using a with expression; otherwise they keep their defaults.
        /// </summary>
        public static Context Of(in CarSaleTransactionKey sale) =>
            new()
            {
                Price = sale.SalePrice,
                SellerPlayerId = $"{sale.SellerPlayerId}",
                BuyerPlayerId = $"{sale.BuyerPlayerId}",
            };
    }

    /// <summary>
    /// The entries are already filtered, in the order shared first, then those of the event.
    /// </summary>
    public readonly record struct Payload(string EventName, (string, object?)[] Parameters);
}
