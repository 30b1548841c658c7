using System.Text;

namespace Movaria.Game.Saving.Storage;

/// <summary>
/// The records on disk, a file for each. Several that change together are first written into a journal, in one
/// piece: a crash before it is complete leaves all of them old, one after it is made good by the next start.
/// Files of a feature, such as a livery, are named with their folder and go the same way. Works on every thread.
/// </summary>
internal sealed class RecordStore(PlayerFiles files)
{
    public const string JournalFile = "Journal.json";

    // Two locks, so that queueing never waits for the disk.
    private readonly Lock _disk = new();
    private readonly Lock _queue = new();
    private readonly Dictionary<string, byte[]> _queued = [];

    /// <summary>Taken from the queue but not known to be in their files. Always holds all that the journal does.</summary>
    private readonly Dictionary<string, byte[]> _unwritten = [];

    // Reading sets a damaged file aside. If a later file then can't be opened, the second try must still know of it.
    private readonly Dictionary<Type, FileCondition> _damaged = [];
    private bool _mayHaveJournal;

    public static bool IsDiskTrouble(Exception exception) => exception is IOException or UnauthorizedAccessException;

    public static string FileOf(string recordName) => recordName + ".json";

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
            return _unwritten.TryGetValue(name, out var newest) ? parse(newest) : files.Read(FileOf(name), parse, out condition);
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
                    .Union(_unwritten.Keys.Where(name => name.StartsWith(folder + '/')))
                    .Select(name => name[(folder.Length + 1)..])
                    .Order(StringComparer.Ordinal),
            ];
        }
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

    /// <summary>Records that are to be written together, by name.</summary>
    public void Queue(Dictionary<string, byte[]> records)
    {
        lock (_queue)
        {
            foreach (var (name, bytes) in records)
                _queued[name] = bytes;
        }
    }

    /// <summary>Answers the names of what it wrote. After a failure the next call tries all of it again.</summary>
    public IReadOnlyList<string> WriteQueued()
    {
        lock (_disk)
        {
            TakeQueue();
            if (_unwritten.Count == 0)
                return [];

            // A single file is safe by itself, unless an older journal would be played over it.
            _mayHaveJournal |= _unwritten.Count > 1;
            if (_mayHaveJournal)
                files.WriteJson(JournalFile, _unwritten.ToDictionary(entry => entry.Key, entry => Encoding.UTF8.GetString(entry.Value)));

            foreach (var (name, bytes) in _unwritten)
                files.Write(FileOf(name), bytes);

            DeleteJournal();
            string[] names = [.. _unwritten.Keys];
            _unwritten.Clear();
            return names;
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

            foreach (string folder in Feature.FindAll<IPlayerFolder>(GetType().Assembly).Select(folder => folder.Name))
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
        if (_unwritten.TryGetValue(type.Name, out var newest) && !_damaged.ContainsKey(type))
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

    private static bool IsFeatureFile(string name) => name.Contains('/') && PlayerFiles.IsValidName(FileOf(name));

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
