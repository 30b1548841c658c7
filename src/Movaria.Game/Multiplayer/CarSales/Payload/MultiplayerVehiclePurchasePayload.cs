using System.Text.Json.Serialization;
using Movaria.Game.Multiplayer.CarSales.Protocol;

namespace Movaria.Game.Multiplayer.CarSales.Payload;

/// <summary>A sold car on its way to the buyer, with all that its owner has done to it. Its members are named as they travel.</summary>
internal sealed class MultiplayerVehiclePurchasePayload
{
    public int schemaVersion = 1;
    public string transactionId = "";
    public string sellerPlayerId = "";
    public int buyerPlayerId;
    public string sellerDisplayName = "";

    /// <summary>"custom" for a copy, "base" for a car of the catalogue.</summary>
    public string sourceKind = "";

    public string sourceInstanceId = "";
    public string sourceLiveryProjectId = "";
    public string baseCarId = "";

    /// <summary>The id of the car or of the body kit that it wears.</summary>
    public string lockedVariationId = "";

    public string displayName = "";
    public int salePrice;
    public string buyerPostPurchaseIntent = MultiplayerCarSalePurchaseIntent.Drive;

    // Each is a record of the seller's saves as JSON, or empty.
    public string visualTuningJson = "";
    public string performanceJson = "";
    public string suspensionJson = "";
    public string liveryJson = "";

    public long offeredAtUnixSeconds;
    public bool hasListedWorldTransform;
    public float listedPositionX,
        listedPositionY,
        listedPositionZ;
    public float listedRotationX,
        listedRotationY,
        listedRotationZ,
        listedRotationW = 1;

    [JsonIgnore]
    public Pose ListedPose
    {
        get => new(new(listedPositionX, listedPositionY, listedPositionZ), new(listedRotationX, listedRotationY, listedRotationZ, listedRotationW));
        set
        {
            hasListedWorldTransform = true;
            (listedPositionX, listedPositionY, listedPositionZ) = (value.Position.X, value.Position.Y, value.Position.Z);
            (listedRotationX, listedRotationY) = (value.Rotation.X, value.Rotation.Y);
            (listedRotationZ, listedRotationW) = (value.Rotation.Z, value.Rotation.W);
        }
    }

    /// <summary>It brings no car, but asks whether the one that came before has been bought.</summary>
    [JsonIgnore]
    public bool IsQuestion => string.IsNullOrEmpty(baseCarId);

    public static MultiplayerVehiclePurchasePayload Question(string transaction, int price) =>
        new() { transactionId = transaction, salePrice = price };

    public byte[] Serialize() => SaleJson.Write(this);

    public static bool TryDeserialize(ReadOnlySpan<byte> bytes, out MultiplayerVehiclePurchasePayload? payload, out string? error) =>
        SaleJson.TryRead(bytes, "Purchase payload JSON did not deserialize.", out payload, out error);
}

/// <summary>What the buyer wants to do with the car.</summary>
internal static class MultiplayerCarSalePurchaseIntent
{
    public const string Drive = "Drive",
        SendToGarage = "SendToGarage";

    /// <summary>Whatever isn't meant for the garage is to be driven.</summary>
    public static string Normalize(string? intent) => intent == SendToGarage ? SendToGarage : Drive;

    /// <summary>
    /// Whether the buyer drives off in the car at once. He has to be on foot for that: nobody changes from one moving car
    /// into another.
    /// </summary>
    public static bool ShouldReplaceBuyerActiveCarAfterImport(string? intent) => Normalize(intent) == Drive;
}
