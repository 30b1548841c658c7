using System.Collections.Concurrent;

namespace Movaria.Engine.Logging;

/// <summary>
/// Keeps the log of this run beside that of the run before; a file that grows too large becomes the one before.
/// It writes on a thread of its own, and a disk that takes nothing is no error: there would be nowhere to report it.
/// </summary>
public sealed class LogFile : IDisposable
{
    private readonly BlockingCollection<(LogEntry Entry, TaskCompletionSource? Written)> _waiting = new(boundedCapacity: 4_096);
    private readonly Thread _writer;
    private readonly string _name;
    private readonly long _mostBytes;

    public LogFile(string folder, string name = "movaria", long mostBytes = 8 << 20)
    {
        (_name, _mostBytes) = (name, mostBytes);
        var file = Open(folder) ?? Open(Path.GetTempPath());
        Place = file?.Name;
        _writer = new Thread(() => WriteAll(file)) { IsBackground = true, Name = "Log" };
        _writer.Start();
    }

    /// <summary>The path of the file, if there is one.</summary>
    public string? Place { get; }

    public void Write(LogEntry entry) => _waiting.TryAdd((entry, null));

    /// <summary>For the last entry before the process ends: returns when the entry is on the disk, or after a second.</summary>
    public void WriteNow(LogEntry entry)
    {
        var written = new TaskCompletionSource();
        if (_waiting.TryAdd((entry, written)))
            written.Task.Wait(TimeSpan.FromSeconds(1));
    }

    public void Dispose()
    {
        _waiting.CompleteAdding();
        _writer.Join(TimeSpan.FromSeconds(1));
    }

    private FileStream? Open(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            string path = Path.Combine(folder, $"{_name}.log");
            if (File.Exists(path))
                File.Move(path, Path.Combine(folder, $"{_name}.previous.log"), overwrite: true);
            return new FileStream(path, FileMode.CreateNew, FileAccess.Write, FileShare.Read, bufferSize: 0);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private void WriteAll(FileStream? file)
    {
        foreach (var (entry, written) in _waiting.GetConsumingEnumerable())
        {
            try
            {
                if (file?.Position >= _mostBytes)
                {
                    file.Dispose();
                    file = Open(Path.GetDirectoryName(file.Name)!);
                }

                file?.Write(System.Text.Encoding.UTF8.GetBytes($"{entry}\n"));
            }
            catch (IOException)
            {
                // The disk is full; perhaps it no longer is for the next entry.
            }

            written?.SetResult();
        }

        file?.Dispose();
    }
}
