using System.Net;
using Movaria.Services;
using Npgsql;

namespace Movaria.Server;

/// <summary>All settings have a default that suits one server for this machine.</summary>
public sealed record ServerSettings
{
    /// <summary>The name by which players call the server, as in their address. Nodes of one cluster share it.</summary>
    public string Name { get; init; } = Backend.ThisMachine;

    /// <summary>The SQLite file; ":memory:" for nothing that lasts.</summary>
    public string Data { get; init; } = "movaria.db";

    /// <summary>A connection string for PostgreSQL. With it, this is one node of many.</summary>
    public string? Database { get; init; }

    /// <summary>A JSON file with what is different in the games of this server's players; "game.json" if there is one.</summary>
    public string? Game { get; init; }

    /// <summary>The address of the proxy in front, whose word on who calls is taken.</summary>
    public IPAddress? Proxy { get; init; }

    /// <summary>Where players reach this node's rooms, if not under the server's name.</summary>
    public string? RoomHost { get; init; }

    /// <summary>The UDP port of the rooms; 0 for the first free one from 47800 on.</summary>
    public int RoomPort { get; init; }

    /// <summary>Rooms that may be open on this node at once.</summary>
    public int Rooms { get; init; } = 500;

    /// <summary>Rooms for players on this machine only: for tests.</summary>
    public bool OnlyThisMachine { get; init; }

    /// <summary>Ends in good order once nobody can write to its standard input any more, so that no test leaves it behind.</summary>
    public bool EndsWithInput { get; init; }

    /// <summary>The TCP port by which the nodes talk to each other, at the address <see cref="NodeHost"/>.</summary>
    public int NodePort { get; init; } = 11_111;

    public IPAddress NodeHost { get; init; } = IPAddress.Loopback;

    /// <summary>Calls that one network may make in a second, on average. A player has half of it, and saves are a tenth.</summary>
    public int CallsPerSecond { get; init; } = 50;

    /// <summary>Players of one network who can be in rooms: as many as its calls are enough for.</summary>
    public int PlayersOfOne => CallsPerSecond * 2;

    /// <summary>Sign-ins of one network in a minute, on average.</summary>
    public int SignInsPerMinute { get; init; } = 30;

    /// <summary>New accounts of one network in a day: each may keep a save of three million bytes.</summary>
    public int AccountsPerDay { get; init; } = 100;

    /// <summary>Saves, pictures, passwords and searches that the node works on at the same time.</summary>
    public int LongCalls { get; init; } = 4;

    public static ServerSettings From(IConfiguration settings)
    {
        var defaults = new ServerSettings();
        return new ServerSettings
        {
            Name = settings["Name"]?.ToLowerInvariant() ?? defaults.Name,
            Data = settings["Data"] ?? defaults.Data,
            Database = ReadConnection(settings["Database"]),
            Game = settings["Game"],
            Proxy = ReadAddress(settings, "Proxy"),
            RoomHost = settings["RoomHost"],
            RoomPort = ReadNumber(settings, "RoomPort", defaults.RoomPort, least: 0, most: IPEndPoint.MaxPort),
            Rooms = ReadNumber(settings, "Rooms", defaults.Rooms),
            OnlyThisMachine = settings.GetValue("OnlyThisMachine", defaults.OnlyThisMachine),
            EndsWithInput = settings.GetValue("EndsWithInput", defaults.EndsWithInput),
            NodePort = ReadNumber(settings, "NodePort", defaults.NodePort, most: IPEndPoint.MaxPort),
            NodeHost = ReadAddress(settings, "NodeHost") ?? defaults.NodeHost,
            CallsPerSecond = ReadNumber(settings, "CallsPerSecond", defaults.CallsPerSecond),
            SignInsPerMinute = ReadNumber(settings, "SignInsPerMinute", defaults.SignInsPerMinute),
            AccountsPerDay = ReadNumber(settings, "AccountsPerDay", defaults.AccountsPerDay),
            LongCalls = ReadNumber(settings, "LongCalls", defaults.LongCalls),
        };
    }

    private static string? ReadConnection(string? text)
    {
        try
        {
            if (string.IsNullOrEmpty(text))
                return null;
            if (new NpgsqlConnectionStringBuilder(text).Host is { Length: > 0 })
                return text;
        }
        catch (Exception e) when (e is ArgumentException or FormatException)
        {
            // Its message may hold a piece of the password.
        }

        throw new BadSettingException(
            "The setting Database is no connection string, such as Host=localhost;Database=movaria;Username=movaria;Password=…"
        );
    }

    private static IPAddress? ReadAddress(IConfiguration settings, string name) =>
        settings[name] is not { Length: > 0 } text ? null
        : IPAddress.TryParse(text, out IPAddress? address) ? address
        : throw new BadSettingException($"The setting {name} is no address: {text}");

    private static int ReadNumber(IConfiguration settings, string name, int usual, int least = 1, int most = 10_000_000) =>
        settings[name] is not { Length: > 0 } text ? usual
        : int.TryParse(text, out int number) && number >= least && number <= most ? number
        : throw new BadSettingException($"The setting {name} is a number from {least} to {most}, not {text}");
}

/// <summary>The server can't start like this; the message says why.</summary>
public sealed class BadSettingException(string message) : Exception(message);
