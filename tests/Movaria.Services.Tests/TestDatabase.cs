using Npgsql;

namespace Movaria.Services.Tests;

/// <summary>
/// An empty database of its own on the PostgreSQL server that the variable names; without one the test is skipped.
/// </summary>
internal sealed class TestDatabase : IDisposable
{
    private const string Variable = "MOVARIA_POSTGRES";

    private readonly string _server;
    private readonly string _name = $"movaria_{Guid.NewGuid():N}";

    public TestDatabase()
    {
        string? server = Environment.GetEnvironmentVariable(Variable);
        Assert.SkipWhen(string.IsNullOrEmpty(server), $"{Variable} names no PostgreSQL server");
        _server = server!;
        Execute($"create database {_name}");
        Connection = new NpgsqlConnectionStringBuilder(_server) { Database = _name }.ToString();
    }

    public string Connection { get; }

    public void Dispose()
    {
        NpgsqlConnection.ClearAllPools();
        Execute($"drop database {_name} with (force)");
    }

    private void Execute(string statement)
    {
        using var connection = new NpgsqlConnection(_server);
        connection.Open();
        using var command = new NpgsqlCommand(statement, connection);
        command.ExecuteNonQuery();
    }
}
