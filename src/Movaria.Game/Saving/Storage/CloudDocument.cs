using System.IO.Compression;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Movaria.Game.Saving.Storage;

/// <summary>
/// A player's progress packed into one text, to be kept elsewhere: an entry for each record, and one for each folder with
/// features' files.
/// </summary>
internal static class CloudDocument
{
    /// <summary>
    /// Years of progress take less than one megabyte, a full livery less than a third of one. Without a limit a small damaged or
    /// forged document could unpack to any size.
    /// </summary>
    private const int MostUnpacked = 16 * 1024 * 1024;

    /// <summary>The quotes around a file's name and content, escaped twice, with what separates them.</summary>
    private const int SignsPerFile = 24;

    // In a request the whole document is one string: each escape would be escaped once more.
    private static readonly JsonSerializerOptions Options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The records always go in. Of the files, the smallest go first, so that most of them fit.</summary>
    /// <param name="records">By the name of their type.</param>
    /// <param name="folders">By name, the content of their files.</param>
    /// <param name="longest">The most bytes that the document may take as a string in a request.</param>
    public static CloudCopy Write(
        IReadOnlyDictionary<string, byte[]> records,
        IReadOnlyDictionary<string, Dictionary<string, byte[]>> folders,
        int longest
    )
    {
        List<CloudDataEntry> entries =
        [
            .. records.Select(record => new CloudDataEntry(record.Key, ToJson(new ByteStreamData([.. Pack(record.Value)])))),
        ];
        string progress = ToJson(new CloudData([.. entries]));
        int room = longest - progress.Length - progress.Count(sign => sign is '"' or '\\');
        int unpackedRoom = MostUnpacked - records.Values.Sum(record => record.Length);
        bool isWhole = true;
        foreach (var (folder, files) in folders)
        {
            room -= (folder.Length + SignsPerFile) + files.Keys.Sum(name => name.Length + SignsPerFile);
            var packed = new Dictionary<string, byte[]?>();
            foreach (var (name, content) in files.Select(file => (file.Key, Pack(file.Value))).OrderBy(file => file.Item2.Length))
            {
                int length = (content.Length + 2) / 3 * 4;
                bool fits = length <= room && files[name].Length <= unpackedRoom;
                packed[name] = fits ? content : null;
                isWhole &= fits;
                if (fits)
                    (room, unpackedRoom) = (room - length, unpackedRoom - files[name].Length);
            }

            entries.Add(new CloudDataEntry(folder, ToJson(packed)));
        }

        return new CloudCopy(ToJson(new CloudData([.. entries])), isWhole);
    }

    /// <summary>All that is in it, or an error. Names that this game doesn't know are logged and left out.</summary>
    public static CloudContent Read(string document, Log log)
    {
        var entries = Parse<CloudData>(document).Data ?? throw new JsonException("The cloud document holds no data.");
        var content = new CloudContent([], []);
        int left = MostUnpacked;
        foreach (var entry in entries)
        {
            try
            {
                if (RecordFormat.Types.FirstOrDefault(known => known.Name == entry.Key) is { } type)
                    content.Records.Add(ReadRecord(type, [.. Parse<ByteStreamData>(entry.Value).Data], ref left));
                else if (RecordStore.Folders.Contains(entry.Key))
                    content.Folders[entry.Key] = ReadFiles(entry, ref left);
                else
                    log.Error($"Type not found: {entry.Key}");
            }
            catch (Exception exception)
            {
                log.Error(exception, $"{entry.Key} of the cloud document can't be read");
                throw;
            }
        }

        return content;
    }

    private static T Parse<T>(string json) => Json.Read<T>(Encoding.UTF8.GetBytes(json));

    private static string ToJson<T>(T value) => JsonSerializer.Serialize(value, Options);

    private static byte[] Pack(byte[] content)
    {
        var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionLevel.Optimal))
            zip.Write(content);
        return packed.ToArray();
    }

    private static byte[] Unpack(byte[] packed, ref int left)
    {
        using var zip = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        var bytes = new MemoryStream();
        byte[] part = new byte[64 * 1024];
        for (int read; (read = zip.Read(part)) > 0; bytes.Write(part, 0, read))
        {
            if ((left -= read) < 0)
                throw new InvalidDataException($"The document unpacks to more than {MostUnpacked:N0} bytes.");
        }

        return bytes.ToArray();
    }

    private static IPersistentData ReadRecord(Type type, byte[] packed, ref int left)
    {
        var decoded = RecordFormat.Read(type, Unpack(packed, ref left));
        return decoded.IsFromNewerVersion ? throw new InvalidDataException($"{type.Name} was saved by a newer version.") : decoded.Record;
    }

    private static Dictionary<string, byte[]?> ReadFiles(CloudDataEntry folder, ref int left)
    {
        var files = new Dictionary<string, byte[]?>();
        foreach (var (name, packed) in Parse<Dictionary<string, byte[]?>>(folder.Value))
        {
            string file = $"{folder.Key}/{name}";
            files[name] =
                !RecordStore.IsFeatureFile(file) ? throw new InvalidDataException($"\"{file}\" is not a proper name.")
                : packed is null ? null
                : RecordStore.CheckFile(Unpack(packed, ref left));
        }

        return files;
    }

    private sealed record CloudData(CloudDataEntry[]? Data);

    private sealed record CloudDataEntry(string Key, string Value);

    // A list, because an array of bytes would be written as text instead of numbers, which the records have always been.
    private sealed record ByteStreamData(List<byte> Data);
}

/// <param name="IsWhole">False if not all files have found room.</param>
public sealed record CloudCopy(string Document, bool IsWhole);

/// <param name="Folders">
/// Those that the document knows, with their files by name. Where the content is null, the file was there, but found no room.
/// </param>
internal sealed record CloudContent(List<IPersistentData> Records, Dictionary<string, Dictionary<string, byte[]?>> Folders);
