namespace Movaria.Engine.Files;

/// <summary>Another running game writes into this save folder.</summary>
public sealed class FolderInUseException(string folder, Exception inner) : IOException($"Another running game uses {folder}.", inner);

/// <summary>Makes one game the only writer of a folder. The system frees it however the process ends, so the file left behind means nothing.</summary>
internal sealed class FolderLock(string folder) : IDisposable
{
    private readonly string _path = Path.Combine(folder, "in-use.lock");
    private FileStream? _held;

    /// <summary>Throws <see cref="FolderInUseException"/> if another has it.</summary>
    public void Take()
    {
        try
        {
            Directory.CreateDirectory(folder);
            _held ??= new FileStream(_path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException error) when (File.Exists(_path))
        {
            throw new FolderInUseException(folder, error);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Where no lock can be made, no save can be written either; the old ones may still be read.
        }
    }

    public void Dispose() => _held?.Dispose();
}
