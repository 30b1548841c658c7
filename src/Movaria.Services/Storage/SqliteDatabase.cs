using System.Data.Common;
using Microsoft.Data.Sqlite;
using Movaria.Services.Live;

namespace Movaria.Services.Storage;

/// <summary>One SQLite file, or memory for tests.</summary>
public sealed class SqliteDatabase : Database
{
    private readonly Connection _main;

    /// <summary>For what only reads, and may take long: the others don't wait for it. Memory has only one connection.</summary>
    private readonly Connection _reader;

    private sealed record Connection(SqliteConnection Data)
    {
        public Lock Lock { get; } = new();
    }

    public SqliteDatabase(string? file = null)
    {
        if (file is not null && !File.Exists(file))
            MakeForOwnerOnly(file);
        _main = _reader = new Connection(Open(file ?? ":memory:"));
        try
        {
            // In this mode a killed process loses nothing; only a power cut can take the last moments.
            _main.Data.Execute("pragma journal_mode = wal; pragma synchronous = normal;");
            Work(
                (data, _) =>
                {
                    Schema.Update(data);
                    return true;
                }
            );
            if (file is not null)
                _reader = new Connection(Open(file));
        }
        catch
        {
            _main.Data.Dispose();
            throw;
        }
    }

    /// <summary>
    /// For a player's own file: a damaged one is kept beside a new one, so that his progress can be copied again. Who runs a
    /// server has a backup, and wants to hear of the damage instead.
    /// </summary>
    public static SqliteDatabase OpenOrReplace(string file, Action<string> replaced)
    {
        SqliteDatabase? database = null;
        try
        {
            database = new SqliteDatabase(file);
            if (database.Read((data, _) => data.Query<string>("pragma quick_check(1)")) is ["ok"])
                return database;
        }
        catch (SqliteException e) when (e.SqliteErrorCode is SQLitePCL.raw.SQLITE_NOTADB or SQLitePCL.raw.SQLITE_CORRUPT)
        {
            // The file is damaged, and is replaced below.
        }

        // Some systems move no file that is open.
        database?.Dispose();
        foreach (string part in (string[])["", "-wal", "-shm"])
        {
            if (File.Exists(file + part))
                File.Move(file + part, $"{file}.damaged{part}", overwrite: true);
        }

        replaced($"{file}.damaged");
        return new SqliteDatabase(file);
    }

    public override T Work<T>(Func<DbConnection, List<News>, T> work, bool isLasting = true) => WorkOn(_main, work);

    public override T Read<T>(Func<DbConnection, List<News>, T> work) => WorkOn(_reader, work);

    // Not needed: SQLite does one piece of work after the other anyway.
    protected internal override void Lock(DbConnection data, string[] users) { }

    /// <summary>Changes are first written into a file beside the data, where deleted things could still be read.</summary>
    public override void TidyUp()
    {
        lock (_main.Lock)
            _main.Data.Execute("pragma wal_checkpoint(truncate)");
    }

    public override void Dispose()
    {
        foreach (Connection connection in (Connection[])[_reader, _main])
        {
            lock (connection.Lock)
                connection.Data.Dispose();
        }
    }

    private T WorkOn<T>(Connection connection, Func<DbConnection, List<News>, T> work)
    {
        List<News> news = [];
        T result;
        try
        {
            lock (connection.Lock)
            {
                using SqliteTransaction transaction = connection.Data.BeginTransaction(deferred: connection != _main);
                result = work(connection.Data, news);
                transaction.Commit();
            }
        }
        catch (SqliteException e) when (IsTrouble(e))
        {
            throw new CallFailed(CallError.Unavailable, "nothing can be saved at the moment", e);
        }

        news.ForEach(Tell);
        return result;
    }

    /// <summary>The disk is full, broken or locked: not our fault, and it may pass.</summary>
    private static bool IsTrouble(SqliteException e) =>
        e.SqliteErrorCode
            is SQLitePCL.raw.SQLITE_FULL
                or SQLitePCL.raw.SQLITE_IOERR
                or SQLitePCL.raw.SQLITE_READONLY
                or SQLitePCL.raw.SQLITE_CANTOPEN
                or SQLitePCL.raw.SQLITE_BUSY;

    private static SqliteConnection Open(string source)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder
            {
                DataSource = source,
                ForeignKeys = true,
                Pooling = false,
            }.ToString()
        );
        try
        {
            connection.Open();
            // With secure_delete nothing of a deleted account stays readable in the file. The cache, in kilobytes, has room
            // for a whole save, or its pages would be written several times.
            connection.Execute("pragma busy_timeout = 2000; pragma secure_delete = on; pragma cache_size = -16000;");
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    private static void MakeForOwnerOnly(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        new FileStream(file, options).Dispose();
    }
}
