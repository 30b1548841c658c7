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
    private const int MostTries = 5;

    private static readonly TimeSpan LongestStart = TimeSpan.FromSeconds(30);

    private readonly ILogger _log;
    private readonly NpgsqlDataSource _source;
    private readonly CancellationTokenSource _end = new();
    private readonly TaskCompletionSource _isListening = new();
    private readonly Task _listening;

    public PostgresDatabase(string connection, ILogger<PostgresDatabase> log)
    {
        _log = log;
        _source = NpgsqlDataSource.Create(
            new NpgsqlConnectionStringBuilder(connection)
            {
                // A call may take ten seconds in all.
                Timeout = 4,
                CommandTimeout = 4,
                KeepAlive = 10,
                ApplicationName = "Movaria",
            }
        );
        UpdateSchema();
        _listening = Task.Run(Listen);
        _isListening.Task.Wait(TimeSpan.FromSeconds(4));
    }

    /// <summary>For the cluster's own table.</summary>
    internal NpgsqlDataSource Source => _source;

    public override T Work<T>(Func<DbConnection, List<News>, T> work, bool isLasting = true)
    {
        for (int tried = 1; ; tried++)
        {
            try
            {
                return WorkOnce(work, isLasting);
            }
            catch (PostgresException e)
                when (e.SqlState is PostgresErrorCodes.DeadlockDetected or PostgresErrorCodes.SerializationFailure && tried < MostTries)
            {
                // Two calls wanted each other's rows; one of them begins again.
            }
            catch (PostgresException e) when (e.SqlState == PostgresErrorCodes.CharacterNotInRepertoire)
            {
                throw new CallFailed(CallError.InvalidArgument, "there is a sign in it that no text has");
            }
            catch (NpgsqlException e) when (e is not PostgresException)
            {
                _log.LogWarning("The database doesn't answer: {Reason}", e.Message);
                throw new CallFailed(CallError.Unavailable, "the database doesn't answer");
            }
        }
    }

    public override void Dispose()
    {
        _end.Cancel();
        _listening.Wait(TimeSpan.FromSeconds(2));
        _source.Dispose();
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
        using NpgsqlConnection connection = _source.OpenConnection();
        using NpgsqlTransaction transaction = connection.BeginTransaction();
        // Transactions that notify end one after the other, each with its writing to the disk.
        if (!isLasting)
            Execute(connection, "set local synchronous_commit = off");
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
                await using NpgsqlConnection connection = await _source.OpenConnectionAsync(_end.Token);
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
