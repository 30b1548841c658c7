using System.Text.Json;

namespace Movaria.Game.Multiplayer.CarSales.Protocol;

/// <summary>The buyer's answer to a payload. Its members are named as they travel.</summary>
internal sealed class MultiplayerCarSaleAckPayload
{
    public int schemaVersion = 1;

    public string transactionId = "";

    /// <summary>He has paid and has the car; else nothing has changed on his side.</summary>
    public bool success;

    public int buyerPlayerId;
    public int salePrice;
    public bool buyerDebitedSoftCurrency;

    /// <summary>The id of the car among his own.</summary>
    public string importedBuyerInstanceId = "";

    /// <summary>Why he failed.</summary>
    public string error = "";

    public byte[] Serialize() => SaleJson.Write(this);

    public static bool TryDeserialize(ReadOnlySpan<byte> bytes, out MultiplayerCarSaleAckPayload? payload, out string? error) =>
        SaleJson.TryRead(bytes, "Purchase acknowledgement payload JSON did not deserialize.", out payload, out error);
}

/// <summary>How the two messages of a sale are written. Liveries are full of quotation marks, which the usual form makes six times as long.</summary>
internal static class SaleJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static byte[] Write<T>(T message) => JsonSerializer.SerializeToUtf8Bytes(message, Options);

    public static bool TryRead<T>(ReadOnlySpan<byte> bytes, string nothing, out T? message, out string? error)
        where T : class
    {
        (message, error) = (null, nothing);
        try
        {
            message = JsonSerializer.Deserialize<T>(bytes, Options);
        }
        catch (JsonException exception)
        {
            error = exception.Message;
        }

        if (message is null)
            return false;
        error = null;
        return true;
    }
}
