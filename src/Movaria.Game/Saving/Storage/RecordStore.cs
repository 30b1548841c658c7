using System.Text;
using System.Text.Json;

namespace Movaria.Game.Saving.Storage;

/// <summary>
/// The records on disk, a file for each. Several that change together are first written into a journal, in one
/// piece: a crash before it is complete leaves all of them old, one after it is made good by the next start.
/// Files of a feature, such as a livery, are named with their folder and go the same way. Works on every thread.
/// </summary>
internal sealed class RecordStore(PlayerFiles files, Log log)
{
    public const string JournalFile = "Journal.json";

    /// <summary>Where features keep files of their own.</summary>
    public static readonly IReadOnlyList<string> Folders =
    [
        .. Feature.FindAll<IPlayerFolder>(typeof(RecordStore).Assembly).Select(folder => folder.Name),
    ];

    // Two locks, so that queueing never waits for the disk.
    private readonly Lock _disk = new();
    private readonly Lock _queue = new();
    private readonly Dictionary<string, byte[]?> _queued = [];

    /// <summary>
    /// Taken from the queue but not known to be in their files; null stands for a file to delete. Always holds all that the
    /// journal does.
    /// </summary>
    private readonly Dictionary<string, byte[]?> _unwritten = [];

    // Reading sets a damaged file aside. If a later file then can't be opened, the second try must still know of it.
    private readonly Dictionary<Type, FileCondition> _damaged = [];
    private bool _mayHaveJournal;

    public static bool IsDiskTrouble(Exception exception) => exception is IOException or UnauthorizedAccessException;

    public static string FileOf(string recordName) => recordName + ".json";

    public static bool IsFeatureFile(string name) => name.Contains('/') && PlayerFiles.IsValidName(FileOf(name));

    /// <summary>Throws if it is damaged.</summary>
    public static byte[] CheckFile(byte[] content)
    {
        JsonDocument.Parse(content).Dispose();
        return content;
    }

    /// <summary>Missing and lost records come as new ones. Throws if a file is there but can't be opened, or another game has the folder.</summary>
    public StoredRecords ReadAll()
    {
        lock (_disk)
        {
            files.Claim();
            ReadJournal();
            var records = new StoredRecords();
            foreach (var type in RecordFormat.Types)
            {
                var decoded = Read(type, out var condition);
                var record = decoded?.Record ?? RecordFormat.CreateDefault(type);
                records.Data[type.Name] = record;
                records.Conditions[type] = condition;
                records.IsFromNewerVersion |= decoded is { IsFromNewerVersion: true };

                // Without a sound file in its place, the next start would report the same damage again.
                if (condition is FileCondition.Restored or FileCondition.Lost)
                    _unwritten[type.Name] = RecordFormat.Write(record);
            }

            _damaged.Clear();
            return records;
        }
    }

    /// <summary>A feature's file as it was last saved, whether or not it has reached the disk.</summary>
    public T? ReadFile<T>(string name, Func<byte[], T> parse, out FileCondition condition)
        where T : class
    {
        lock (_disk)
        {
            TakeQueue();
            condition = FileCondition.Good;
            return _unwritten.GetValueOrDefault(name) is { } newest ? parse(newest) : files.Read(FileOf(name), parse, out condition);
        }
    }

    public IReadOnlyList<string> FilesIn(string folder)
    {
        lock (_disk)
        {
            TakeQueue();
            return
            [
                .. files
                    .NamesIn(folder)
                    .Select(name => name[..^Path.GetExtension(name).Length])
                    .Union(_unwritten.Where(entry => entry.Value is not null && entry.Key.StartsWith(folder + '/')).Select(entry => entry.Key))
                    .Select(name => name[(folder.Length + 1)..])
                    .Order(StringComparer.Ordinal),
            ];
        }
    }

    /// <summary>All files of a folder, by their names in it. Damaged ones are set aside.</summary>
    public Dictionary<string, byte[]> ReadFolder(string folder)
    {
        var files = new Dictionary<string, byte[]>();
        foreach (string name in FilesIn(folder))
        {
            if (ReadFile($"{folder}/{name}", CheckFile, out _) is { } content)
                files[name] = content;
        }

        return files;
    }

    /// <summary>What has to be queued for the folder to hold these files and no others. Where the content is null, the file stays as it is.</summary>
    public Dictionary<string, byte[]?> ChangesTo(string folder, Dictionary<string, byte[]?> files)
    {
        var changes = new Dictionary<string, byte[]?>();
        var now = ReadFolder(folder);
        foreach (string name in now.Keys.Except(files.Keys))
            changes[$"{folder}/{name}"] = null;
        foreach (var (name, content) in files)
        {
            if (content is not null && !content.AsSpan().SequenceEqual(now.GetValueOrDefault(name)))
                changes[$"{folder}/{name}"] = content;
        }

        return changes;
    }

    public void DeleteFile(string name)
    {
        lock (_disk)
        {
            TakeQueue();
            _unwritten.Remove(name);
            files.Delete(FileOf(name));
        }
    }

    /// <summary>
    /// Records and files that are to be written together, by name. Where the content is null, the file is deleted once all
    /// else is written.
    /// </summary>
    public void Queue(Dictionary<string, byte[]?> records)
    {
        lock (_queue)
        {
            foreach (var (name, bytes) in records)
                _queued[name] = bytes;
        }
    }

    /// <summary>Answers the names of what it wrote. After a failure the next call tries all of it again.</summary>
    public IReadOnlyCollection<string> WriteQueued()
    {
        lock (_disk)
        {
            TakeQueue();
            var contents = _unwritten.Where(entry => entry.Value is not null).ToDictionary(entry => entry.Key, entry => entry.Value!);
            // A single file is safe by itself, unless an older journal would be played over it.
            _mayHaveJournal |= contents.Count > 1;
            if (_mayHaveJournal)
                files.WriteJson(JournalFile, contents.ToDictionary(entry => entry.Key, entry => Encoding.UTF8.GetString(entry.Value)));

            foreach (var (name, bytes) in contents)
                files.Write(FileOf(name), bytes);

            DeleteJournal();
            foreach (string name in _unwritten.Keys.Except(contents.Keys))
                DeleteOutdated(name);
            _unwritten.Clear();
            return contents.Keys;
        }
    }

    public void DeleteAll()
    {
        lock (_disk)
        {
            TakeQueue();
            DeleteJournal();
            foreach (var type in RecordFormat.Types)
            {
                files.Delete(FileOf(type.Name));
                _unwritten.Remove(type.Name);
            }

            foreach (string folder in Folders)
            {
                files.DeleteFolder(folder);
                foreach (string name in _unwritten.Keys.Where(name => name.StartsWith(folder + '/')).ToList())
                    _unwritten.Remove(name);
            }
        }
    }

    private RecordFormat.Decoded? Read(Type type, out FileCondition condition)
    {
        condition = FileCondition.Good;
        if (_unwritten.GetValueOrDefault(type.Name) is { } newest && !_damaged.ContainsKey(type))
            return RecordFormat.Read(type, newest);

        var decoded = files.Read(FileOf(type.Name), bytes => RecordFormat.Read(type, bytes), out condition);
        if (condition is FileCondition.Restored or FileCondition.Lost)
            _damaged[type] = condition;
        condition = _damaged.GetValueOrDefault(type, condition);
        return decoded;
    }

    private void ReadJournal()
    {
        foreach (var (name, bytes) in files.Read(JournalFile, ParseJournal, out _) ?? [])
        {
            _unwritten.TryAdd(name, bytes);
            _mayHaveJournal = true;
        }
    }

    private static Dictionary<string, byte[]> ParseJournal(byte[] journal)
    {
        var entries = Json.Read<Dictionary<string, string>>(journal);
        var records = entries.Where(entry => IsFeatureFile(entry.Key)).ToDictionary(entry => entry.Key, entry => Encoding.UTF8.GetBytes(entry.Value));
        foreach (var type in RecordFormat.Types.Where(type => entries.ContainsKey(type.Name)))
        {
            records[type.Name] = Encoding.UTF8.GetBytes(entries[type.Name]);
            RecordFormat.Read(type, records[type.Name]); // One damaged entry spoils the whole journal.
        }

        return records;
    }

    // An outdated file may be open in another program. That must not make the write count as failed, because the records are
    // safe by now.
    private void DeleteOutdated(string name)
    {
        try
        {
            files.Delete(FileOf(name));
        }
        catch (Exception exception) when (IsDiskTrouble(exception))
        {
            log.Warning($"Failed to delete stale livery project '{Path.GetFileName(name)}' during sale-finalization: {exception.Message}");
        }
    }

    private void DeleteJournal()
    {
        if (_mayHaveJournal)
            files.Delete(JournalFile);
        _mayHaveJournal = false;
    }

    private void TakeQueue()
    {
        lock (_queue)
        {
            foreach (var (name, bytes) in _queued)
                _unwritten[name] = bytes;
            _queued.Clear();
        }
    }
}
