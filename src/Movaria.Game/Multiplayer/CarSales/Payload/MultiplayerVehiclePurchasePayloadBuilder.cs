/*
 * Builds the payload that carries a sold car to its buyer. Build takes the identity from the
 * OwnedVehicleInstanceContext on the car in the scene, then uses that context's keys to find the
 * tuning, performance and suspension records in the request. The livery comes from the car's
 * LiveryTarget, and the pose from its transform. Bad input isn't thrown but returned as an error
 * text in Result.
 */
using System.Text;
using Movaria.Game.Cars;
using Movaria.Game.Cars.Ownership;
using Movaria.Game.Livery;
using static Movaria.Game.Cars.Ownership.CustomCarInstanceIdGenerator;

namespace Movaria.Game.Multiplayer.CarSales.Payload;

/// <summary>Packs one of the player's cars for its buyer, from the car itself and from the player's records.</summary>
internal static class MultiplayerVehiclePurchasePayloadBuilder
{
    public static Result Build(Request? request)
    {
        if (request is null)
            return new(null, "Missing multiplayer purchase payload build request.");

        // A root that is null or no longer alive gives no context, and so ends below as a missing
        // baseCarId.
        var root = request.activeVehicleRoot.Alive;
        var context = root?.Get<OwnedVehicleInstanceContext>();
        bool isCustom = context is { IsCustomInstance: true };
        var (car, variation) = (context?.BaseCarId, context?.VariationId);
        if (request.salePrice < 1)
            return new(null, "Purchase payload salePrice must be greater than zero.");
        // Passing this proves that there is a context, which the lines below rely on when they ask
        // it for its keys.
        if (string.IsNullOrWhiteSpace(car))
            return new(null, "Purchase payload baseCarId is required.");
        if (string.IsNullOrWhiteSpace(variation))
            return new(null, "Purchase payload lockedVariationId is required.");

        // Without a transaction id from the request a new unique one is made, since the buyer's
        // side refuses a payload that has none.
        var payload = new MultiplayerVehiclePurchasePayload
        {
            transactionId = FirstNonEmpty(request.transactionId, $"seller-payload-{Guid.NewGuid():N}")!,
            sellerPlayerId = request.sellerPlayerId ?? "",
            buyerPlayerId = request.buyerPlayerId,
            sellerDisplayName = request.sellerDisplayName ?? "",
            sourceKind = isCustom ? "custom" : "base",
            sourceInstanceId = isCustom ? context!.InstanceId ?? "" : "",
            sourceLiveryProjectId = context?.GetLiveryProjectId() ?? "",
            baseCarId = car,
            lockedVariationId = variation,
            displayName = car,
            salePrice = request.salePrice,
            buyerPostPurchaseIntent = MultiplayerCarSalePurchaseIntent.Normalize(request.buyerPostPurchaseIntent),
            visualTuningJson = JsonOf(request.tuningData?.Data, context!.GetTuningKey()),
            performanceJson = JsonOf(request.performanceData?.Data, context.GetPerformanceKey()),
            suspensionJson = JsonOf(request.tuningData?.SuspensionStates, context.GetSuspensionKey()),
            liveryJson = root?.GetInChildren<LiveryTarget>(Include.Inactive)?.ReadWornProject() ?? "",
            offeredAtUnixSeconds = request.offeredAtUnixSeconds,
        };
        // The setter also sets hasListedWorldTransform, which tells a real pose from the zeros of
        // a new payload.
        if (root is not null)
            payload.ListedPose = root.Transform.Pose;
        return new(payload, null);
    }

    /// <summary>
    /// No dictionary, no key or no record under it all give empty text, which the importer takes as
    /// nothing sent: such a car counts as unchanged from the factory in that respect.
    /// </summary>
    private static string JsonOf<T>(Dictionary<string, T>? records, string? key)
        where T : class => records?.GetValueOrDefault(key ?? "") is { } record ? Encoding.UTF8.GetString(Json.Write(record)) : "";

    public sealed class Request
    {
        public SceneObject? activeVehicleRoot;
        public string? sellerPlayerId;
        public int buyerPlayerId;
        public string? sellerDisplayName;
        public string? transactionId;
        public long offeredAtUnixSeconds;
        public int salePrice;
        public string? buyerPostPurchaseIntent;
        public CarsTuningData? tuningData;
        public CarsPerformanceData? performanceData;
    }

    /// <summary>
    /// Build fills exactly one of the two, so success needs to look only at the payload.
    /// </summary>
    public readonly record struct Result(MultiplayerVehiclePurchasePayload? payload, string? error)
    {
        public bool success => payload is not null;
    }
}
