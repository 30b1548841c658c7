using System.Data.Common;
using System.Diagnostics;
using System.Text.Json;
using Movaria.Services;
using Movaria.Services.Live;
using Movaria.Services.Storage;
using Npgsql;

namespace Movaria.Server.Storage;

/// <summary>
/// One database for all nodes. News travel with the change itself, in its transaction, so none is told that didn't happen.
/// </summary>
public sealed class PostgresDatabase : Database
{
    private const string Channel = "movaria_news";
    private const string IdleInTransactionSessionTimeout = "25P03";
    private const int MostTries = 5;

    /// <summary>PostgreSQL has 100 for all nodes, and more than there are cores make no call faster.</summary>
    private const int MostConnections = 12;

    /// <summary>What the cluster's own table needs besides.</summary>
    private const int ForNodes = 2;

    /// <summary>
    /// A node that loses its power or its network says no good-bye. By itself the database would wait for it for hours, and keep
    /// locked what it was about to change. Its calls that wait for a lock end as well, or each would get it for another ten seconds.
    /// </summary>
    private const string GiveUpTheDead =
        "-c idle_in_transaction_session_timeout=10000 -c lock_timeout=4000"
        + " -c tcp_user_timeout=10000 -c tcp_keepalives_idle=10 -c tcp_keepalives_interval=5";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(4);

    private static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(30);

    private readonly ILogger _log;
    private readonly NpgsqlDataSource _source;
    private readonly NpgsqlDataSource _quick;
    private readonly string _listener;

    // The pool itself would need a free thread to pass a connection on, when all threads wait for one.
    private readonly SemaphoreSlim _free = new(MostConnections);
    private readonly CancellationTokenSource _end = new();
    private readonly TaskCompletionSource _isListening = new();
    private readonly Task _listening;

    public PostgresDatabase(string connection, ILogger<PostgresDatabase> log)
    {
        _log = log;
        var settings = new NpgsqlConnectionStringBuilder(connection)
        {
            // A call may take ten seconds in all.
            Timeout = 4,
            CommandTimeout = 4,
            KeepAlive = 10,
            ApplicationName = "Movaria",
        };
        settings.Options = $"{settings.Options} {GiveUpTheDead}".Trim();
        _listener = new NpgsqlConnectionStringBuilder($"{settings}") { Pooling = false }.ToString();
        // The same few dozen statements come again and again: the database plans each once for a connection.
        settings.MaxAutoPrepare = 100;
        settings.AutoPrepareMinUsages = 2;
        settings.NoResetOnClose = true;
        settings.MaxPoolSize = MostConnections + ForNodes;
        _source = NpgsqlDataSource.Create(settings);
        // Transactions that notify end one after the other. Signs of life therefore don't wait for the disk.
        settings.Options += " -c synchronous_commit=off";
        _quick = NpgsqlDataSource.Create(settings);
        UpdateSchema();
        _listening = Task.Run(Listen);
        _isListening.Task.Wait(Patience);
    }

    /// <summary>For the cluster's own table.</summary>
    internal NpgsqlDataSource Source => _source;

    public override T Work<T>(Func<DbConnection, List<News>, T> work, bool isLasting = true)
    {
        for (int tried = 1; ; tried++)
        {
            try
            {
                if (!_free.Wait(Patience))
                    throw new CallFailed(CallError.Unavailable, "the database has too much to do");
                try
                {
                    return WorkOnce(work, isLasting);
                }
                finally
                {
                    _free.Release();
                }
            }
            catch (PostgresException e)
                when (tried < MostTries
                    && e.SqlState
                        is PostgresErrorCodes.DeadlockDetected
                            or PostgresErrorCodes.SerializationFailure
                            or PostgresErrorCodes.ForeignKeyViolation
                )
            {
                // Two calls wanted each other's rows, or somebody has deleted his account meanwhile: the later one begins again.
            }
            catch (Exception e) when (IsTrouble(e))
            {
                throw new CallFailed(CallError.Unavailable, "the database doesn't answer", e);
            }
        }
    }

    public override void Dispose()
    {
        _end.Cancel();
        _listening.Wait(TimeSpan.FromSeconds(2));
        _source.Dispose();
        _quick.Dispose();
    }

    protected override void Lock(DbConnection data, string[] users)
    {
        using var command = new NpgsqlCommand("select id from users where id = any(@users) order by id for no key update", (NpgsqlConnection)data);
        command.Parameters.AddWithValue("users", users);
        command.ExecuteNonQuery();
    }

    private T WorkOnce<T>(Func<DbConnection, List<News>, T> work, bool isLasting)
    {
        List<News> news = [];
        using NpgsqlConnection connection = (isLasting ? _source : _quick).OpenConnection();
        using NpgsqlTransaction transaction = connection.BeginTransaction();
        T result = work(connection, news);
        foreach (News item in news)
        {
            using var notify = new NpgsqlCommand($"select pg_notify('{Channel}', @item)", connection);
            notify.Parameters.AddWithValue("item", JsonSerializer.Serialize(item, Json.Options));
            notify.ExecuteNonQuery();
        }

        transaction.Commit();
        return result;
    }

    // The database may still be starting, or another node may be making the tables.
    private void UpdateSchema()
    {
        for (var time = Stopwatch.StartNew(); ; Thread.Sleep(500))
        {
            try
            {
                Work(
                    (data, _) =>
                    {
                        // Nodes that start together must not both make the tables.
                        Execute((NpgsqlConnection)data, "select pg_advisory_xact_lock(47800)");
                        Schema.Update(data);
                        return true;
                    }
                );
                return;
            }
            catch (CallFailed e) when (e.Error == CallError.Unavailable && time.Elapsed < LongestStart) { }
        }
    }

    /// <summary>The disk is full, all connections are taken, it starts, ends or only reads, or has given us up: not our fault, and it may pass.</summary>
    private static bool IsTrouble(Exception e) =>
        e switch
        {
            PostgresException answer => answer.IsTransient
                || answer.SqlState
                    is PostgresErrorCodes.AdminShutdown
                        or PostgresErrorCodes.CrashShutdown
                        or PostgresErrorCodes.ReadOnlySqlTransaction
                        or IdleInTransactionSessionTimeout,
            // The latter if the connection was lost between two statements.
            _ => e is NpgsqlException or ObjectDisposedException { InnerException: NpgsqlException },
        };

    private static void Execute(NpgsqlConnection connection, string statement)
    {
        using var command = new NpgsqlCommand(statement, connection);
        command.ExecuteNonQuery();
    }

    private async Task Listen()
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                await using var connection = new NpgsqlConnection(_listener);
                await connection.OpenAsync(_end.Token);
                connection.Notification += (_, notice) => Tell(JsonSerializer.Deserialize<News>(notice.Payload, Json.Options)!);
                await using (var listen = new NpgsqlCommand($"listen {Channel}", connection))
                    await listen.ExecuteNonQueryAsync(_end.Token);
                if (!_isListening.TrySetResult())
                    TellOfInterruption();
                while (true)
                    await connection.WaitAsync(_end.Token);
            }
            catch (OperationCanceledException)
            {
                return;
            }
            catch (Exception e)
            {
                _log.LogWarning("No news from the other nodes for a moment: {Reason}", e.Message);
                await Task.Delay(TimeSpan.FromSeconds(0.5));
            }
        }
    }
}
