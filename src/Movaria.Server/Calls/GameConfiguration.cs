using System.Text.Json;
using System.Text.Json.Nodes;
using Movaria.Services;

namespace Movaria.Server.Calls;

/// <summary>
/// What this server's owner wants otherwise in his players' games, such as prices. The file is read again whenever it has
/// changed; which values there are is up to the game.
/// </summary>
internal sealed class GameConfiguration
{
    private const int Longest = 100_000;

    private readonly Lock _lock = new();
    private readonly string _file;
    private readonly ILogger<GameConfiguration> _log;
    private DateTime _changed;
    private byte[] _values;

    public GameConfiguration(ServerSettings settings, ILogger<GameConfiguration> log)
    {
        (_file, _log) = (settings.Game ?? "game.json", log);
        if (settings.Game is not null && !File.Exists(_file))
            throw new BadSettingException($"The setting Game names a file that isn't there: {_file}");
        try
        {
            (_changed, _values) = (File.GetLastWriteTimeUtc(_file), Read());
        }
        catch (Exception e) when (IsUnreadable(e))
        {
            throw new BadSettingException($"{_file} can't be read: {e.Message}");
        }
    }

    /// <summary>Needs no session, because games ask before they sign in.</summary>
    public static void Map(WebApplication server)
    {
        var configuration = server.Services.GetRequiredService<GameConfiguration>();
        server.MapPost("/call/configuration-get", async (HttpContext context) =>
        {
            Json.Read<JsonObject>(await ServiceCalls.ReadBody(context, Limits.Body));
            return Results.Bytes(configuration.Get(), "application/json");
        });
    }

    private static bool IsUnreadable(Exception e) => e is JsonException or IOException or UnauthorizedAccessException;

    private byte[] Get()
    {
        lock (_lock)
        {
            DateTime changed = File.GetLastWriteTimeUtc(_file);
            if (changed == _changed)
                return _values;
            _changed = changed;
            try
            {
                _values = Read();
                _log.LogInformation("{File} has changed, and holds for games that start from now on", _file);
            }
            catch (Exception e) when (IsUnreadable(e))
            {
                _log.LogError("{File} can't be read, so what it said before still holds: {Reason}", _file, e.Message);
            }

            return _values;
        }
    }

    private byte[] Read()
    {
        if (!File.Exists(_file))
            return "{}"u8.ToArray();
        var options = new JsonDocumentOptions
        {
            CommentHandling = JsonCommentHandling.Skip,
            AllowTrailingCommas = true,
            AllowDuplicateProperties = false,
        };
        using JsonDocument document = JsonDocument.Parse(File.ReadAllText(_file), options);
        if (document.RootElement.ValueKind != JsonValueKind.Object)
            throw new JsonException("it has to begin with {");
        byte[] values = Json.ToBytes(document.RootElement);
        return values.Length <= Longest ? values : throw new JsonException($"it takes more than {Longest} bytes");
    }
}
