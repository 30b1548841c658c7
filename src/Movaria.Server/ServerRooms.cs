using System.Security.Cryptography;
using System.Text.Json.Serialization;
using Movaria.Services;
using Movaria.Services.Functions;
using Movaria.Session.Links;
using Movaria.Session.Rooms;

namespace Movaria.Server;

/// <summary>Rooms on the server: everyone can reach them, and nobody's leaving ends them.</summary>
public sealed class ServerRooms(IConfiguration settings, ILogger<ServerRooms> log) : IDisposable
{
    private const int MostRooms = 500;

    private readonly Tickets _tickets = new(RandomNumberGenerator.GetBytes(32), TimeProvider.System);
    private readonly RoomHost _host = new(settings["GameVersion"] ?? "1", line => log.LogInformation("{Line}", line));
    private UdpPort? _door;
    private Timer? _tidy;

    private sealed record NewRoom(string Name, Dictionary<string, string>? Properties, int MaxPlayers, bool IsPrivate, string? Password)
    {
        [JsonIgnore]
        public RoomLock? Lock { get; init; }
    }

    private sealed record Search(Dictionary<string, string>? Properties);

    private sealed record Entry(string Name);

    public void Open(Backend backend)
    {
        _door = UdpPort.Listen(_host, settings.GetValue("RoomPort", 0), settings.GetValue("OnlyThisMachine", false));
        _host.Start();
        _tidy = new Timer(_ => _host.CloseUnusedRooms(unusedFor: 60), null, TimeSpan.FromMinutes(1), TimeSpan.FromMinutes(1));
        backend.Functions.Add<NewRoom>("rooms-open", OpenRoom, prepare: wish =>
            string.IsNullOrEmpty(wish.Password) ? wish : wish with { Lock = RoomLock.For(wish.Password) }
        );
        backend.Functions.Add<Search>("rooms-find", (_, search) =>
            new
            {
                Rooms = _host
                    .List()
                    .Where(room =>
                        room.Players < room.MaxPlayers
                        && (search.Properties ?? []).All(wish => room.Properties.GetValueOrDefault(wish.Key) == wish.Value)
                    ),
            }
        );
        backend.Functions.Add<Entry>("rooms-enter", (call, entry) => Ticket(call, entry.Name));
    }

    public void Dispose()
    {
        _tidy?.Dispose();
        _door?.Dispose();
        _host.Dispose();
    }

    private object OpenRoom(CallContext call, NewRoom wish)
    {
        var options = new RoomOptions
        {
            Name = wish.Name ?? "",
            Properties = wish.Properties ?? [],
            MaxPlayers = Math.Clamp(wish.MaxPlayers, 1, 16),
            IsPrivate = wish.IsPrivate,
            Lock = wish.Lock,
            CheckTicket = ticket => _tickets.Read(wish.Name!, ticket),
        };
        if (!options.IsValid || _host.Count >= MostRooms)
            throw new CallFailed(CallError.InvalidArgument, "no such room can be opened");
        return _host.Open(options) ? Ticket(call, options.Name) : throw new CallFailed(CallError.InvalidArgument, "there is a room of this name");
    }

    private object Ticket(CallContext call, string room) => new { Port = _door!.Port, Ticket = _tickets.Write(room, call.Nickname) };
}
