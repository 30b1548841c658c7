using System.IO.Compression;
using System.Text;
using System.Text.Json;

namespace Movaria.Game.Saving.Storage;

/// <summary>Records packed into one text, to be kept elsewhere.</summary>
internal static class CloudDocument
{
    /// <summary>Years of progress take less than one megabyte. Without a limit a small damaged or forged document could unpack to any size.</summary>
    private const int MostUnpacked = 16 * 1024 * 1024;

    public static string Write(IEnumerable<IPersistentData> records) =>
        JsonSerializer.Serialize(new CloudData([.. records.Select(record => new CloudDataEntry(record.GetType().Name, Pack(record)))]));

    /// <summary>All its records, or an error. Names that this game doesn't know are logged and left out.</summary>
    public static List<IPersistentData> Read(string document, Log log)
    {
        var entries = Parse<CloudData>(document).Data ?? throw new JsonException("The cloud document holds no data.");
        var records = new List<IPersistentData>();
        int left = MostUnpacked;
        foreach (var entry in entries)
        {
            if (RecordFormat.Types.FirstOrDefault(known => known.Name == entry.Key) is not { } type)
            {
                log.Error($"Type not found: {entry.Key}");
                continue;
            }

            try
            {
                records.Add(Unpack(type, entry.Value, ref left));
            }
            catch (Exception exception)
            {
                log.Error(exception, $"{entry.Key} of the cloud document can't be read");
                throw;
            }
        }

        return records;
    }

    private static T Parse<T>(string json) => Json.Read<T>(Encoding.UTF8.GetBytes(json));

    private static string Pack(IPersistentData record)
    {
        var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.Optimal))
            zip.Write(RecordFormat.Write(record));
        return JsonSerializer.Serialize(new ByteStreamData([.. packed.ToArray()]));
    }

    private static IPersistentData Unpack(Type type, string value, ref int left)
    {
        using var zip = new GZipStream(new MemoryStream([.. Parse<ByteStreamData>(value).Data]), CompressionMode.Decompress);
        var bytes = new MemoryStream();
        byte[] part = new byte[64 * 1024];
        for (int read; (read = zip.Read(part)) > 0; bytes.Write(part, 0, read))
        {
            if ((left -= read) < 0)
                throw new InvalidDataException($"The document unpacks to more than {MostUnpacked:N0} bytes.");
        }

        var decoded = RecordFormat.Read(type, bytes.ToArray());
        return decoded.IsFromNewerVersion ? throw new InvalidDataException($"{type.Name} was saved by a newer version.") : decoded.Record;
    }

    private sealed record CloudData(CloudDataEntry[]? Data);

    private sealed record CloudDataEntry(string Key, string Value);

    // A list, because an array of bytes would be written as text instead of numbers.
    private sealed record ByteStreamData(List<byte> Data);
}
