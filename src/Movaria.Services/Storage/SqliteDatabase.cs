using System.Data.Common;
using Microsoft.Data.Sqlite;
using Movaria.Services.Live;

namespace Movaria.Services.Storage;

/// <summary>One SQLite file, or memory for tests.</summary>
public sealed class SqliteDatabase : Database
{
    private readonly SqliteConnection _connection;
    private readonly Lock _lock = new();

    public SqliteDatabase(string? file = null)
    {
        if (file is not null && !File.Exists(file))
            MakeForOwnerOnly(file);
        _connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = file ?? ":memory:",
                ForeignKeys = true,
                Pooling = false,
            }.ToString()
        );
        try
        {
            _connection.Open();
            // In this mode a killed process loses nothing; only a power cut can take the last moments.
            _connection.Execute("pragma journal_mode = wal; pragma synchronous = normal; pragma busy_timeout = 2000;");
            Work(
                (data, _) =>
                {
                    Schema.Update(data);
                    return true;
                }
            );
        }
        catch
        {
            _connection.Dispose();
            throw;
        }
    }

    public override T Work<T>(Func<DbConnection, List<News>, T> work, bool isLasting = true)
    {
        List<News> news = [];
        T result;
        lock (_lock)
        {
            using SqliteTransaction transaction = _connection.BeginTransaction();
            result = work(_connection, news);
            transaction.Commit();
        }

        news.ForEach(Tell);
        return result;
    }

    // All work waits for each other anyway.
    protected internal override void Lock(DbConnection data, string[] users) { }

    public override void Dispose()
    {
        lock (_lock)
            _connection.Dispose();
    }

    private static void MakeForOwnerOnly(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        new FileStream(file, options).Dispose();
    }
}
