using System.Text.RegularExpressions;

namespace Movaria.Engine.Files;

/// <summary>
/// What the player owns on disk: saves and preferences. Names look like <c>saves/my-car_2.json</c>; whatever
/// could lead out of the save folder is refused, so an id from a file is safe to use. Works on
/// every thread. Without a save folder all is kept in memory.
/// </summary>
public sealed partial class PlayerFiles(GameOptions options) : IDisposable
{
    private readonly Lock _oneAtATime = new();
    private readonly Dictionary<string, byte[]> _memory = [];
    private readonly FolderLock? _folderLock = options.SaveFolder is { } folder ? new(folder) : null;

    public static bool IsValidName(string name) => name.Length <= 200 && NamePattern().IsMatch(name) && !DevicePattern().IsMatch(name);

    /// <summary>
    /// Keeps other games from writing here until this one ends; throws <see cref="FolderInUseException"/> if one was
    /// earlier. Writing does it by itself. Call it before reading what you will write back.
    /// </summary>
    public void Claim()
    {
        lock (_oneAtATime)
            _folderLock?.Take();
    }

    /// <summary>
    /// Replaces the file only when the new content is safely on disk, and keeps the old one as a backup. A full
    /// disk throws and changes nothing.
    /// </summary>
    public void Write(string name, ReadOnlySpan<byte> content)
    {
        lock (_oneAtATime)
        {
            Claim();
            if (PathOf(name) is { } path)
                SafeFile.Write(path, content);
            else
                _memory[name] = content.ToArray();
        }
    }

    /// <summary>Throws what <see cref="Write"/> would throw now, as on a full disk or in a folder without leave to write.</summary>
    public void TestWriting()
    {
        const string Name = "write-test.bin";
        Write(Name, new byte[1 << 16]);
        Delete(Name);
    }

    public void WriteJson<T>(string name, T value) => Write(name, Json.Write(value));

    /// <summary>
    /// Reads a file or, if <paramref name="parse"/> throws on it, its backup. Null when neither can be read: look
    /// at the condition before you put a new file in its place, and tell the player if something was lost.
    /// </summary>
    public T? Read<T>(string name, Func<byte[], T> parse, out FileCondition condition)
        where T : class
    {
        lock (_oneAtATime)
        {
            if (PathOf(name) is { } path)
                return SafeFile.Read(path, parse, out condition);

            condition = _memory.ContainsKey(name) ? FileCondition.Good : FileCondition.Missing;
            return _memory.TryGetValue(name, out var content) ? parse(content) : null;
        }
    }

    public T? ReadJson<T>(string name, out FileCondition condition)
        where T : class => Read(name, static json => Json.Read<T>(json), out condition);

    /// <summary>Deletes a file and its backup.</summary>
    public void Delete(string name)
    {
        lock (_oneAtATime)
        {
            Claim();
            if (PathOf(name) is { } path)
                SafeFile.Delete(path);
            else
                _memory.Remove(name);
        }
    }

    /// <summary>The files of a folder, without backups and what was set aside.</summary>
    public IReadOnlyList<string> NamesIn(string folder)
    {
        lock (_oneAtATime)
        {
            IEnumerable<string> names =
                Path.GetDirectoryName(PathOf(folder + "/any.file")) is not { } path ? _memory.Keys.Where(name => name.StartsWith(folder + '/'))
                : Directory.Exists(path) ? Directory.GetFiles(path).Select(file => $"{folder}/{Path.GetFileName(file)}")
                : [];
            return [.. names.Where(IsValidName)];
        }
    }

    /// <summary>Deletes a folder with all that is in it.</summary>
    public void DeleteFolder(string name)
    {
        lock (_oneAtATime)
        {
            Claim();
            if (Path.GetDirectoryName(PathOf(name + "/any.file")) is not { } path)
            {
                foreach (string file in _memory.Keys.Where(file => file.StartsWith(name + '/')).ToList())
                    _memory.Remove(file);
            }
            else if (Directory.Exists(path))
            {
                Directory.Delete(path, recursive: true);
            }
        }
    }

    void IDisposable.Dispose() => _folderLock?.Dispose();

    [GeneratedRegex(@"\A[a-zA-Z0-9_-]+(/[a-zA-Z0-9_-]+)*\.[a-zA-Z0-9]+\z")]
    private static partial Regex NamePattern();

    // On Windows these names mean devices, whatever follows the dot.
    [GeneratedRegex(@"(\A|/)(con|prn|aux|nul|com\d|lpt\d)[./]", RegexOptions.IgnoreCase)]
    private static partial Regex DevicePattern();

    private string? PathOf(string name)
    {
        if (!IsValidName(name))
            throw new ArgumentException($"\"{name}\" is not a proper file name.", nameof(name));
        return options.SaveFolder is null ? null : Path.Combine(options.SaveFolder, name);
    }
}
