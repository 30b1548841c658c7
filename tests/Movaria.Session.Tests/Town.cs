using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Tests.Street;

namespace Movaria.Session.Tests;

/// <summary>A room and its players in simulated time.</summary>
internal sealed class Town : IDisposable
{
    private readonly RoughNetwork _network;
    private readonly RoomHost _host;
    private readonly Dictionary<NetSession, RoughLink> _links = [];

    public Town(RoomOptions? options = null, Roughness? roughness = null)
    {
        _network = new RoughNetwork(
            roughness
                ?? new Roughness
                {
                    Delay = 0.01,
                    Jitter = 0,
                    Loss = 0,
                    Duplicates = 0,
                }
        );
        _host = new RoomHost("1", (_, line) => Log.Add(line));
        Assert.True(_host.Open(options ?? new RoomOptions { Name = "town" }));
    }

    public List<string> Log { get; } = [];

    public List<NetSession> Players { get; } = [];

    public double Now { get; private set; }

    public RoomInfo Room => _host.List().Single();

    public RoughLink Connect()
    {
        (RoughLink player, RoughLink room) = _network.Connect();
        _host.Accept(room);
        return player;
    }

    public NetSession Enter(string name, string password = "", string room = "town", string version = "1", ReplicaKinds? kinds = null)
    {
        RoughLink link = Connect();
        var session = new NetSession(
            link,
            new SessionOptions
            {
                PlayerName = name,
                GameVersion = version,
                Room = room,
                Password = password,
                Kinds = kinds ?? StreetKinds.All,
                Report = Log.Add,
            }
        );
        Players.Add(session);
        _links[session] = link;
        return session;
    }

    /// <summary>The player's end of his connection.</summary>
    public RoughLink LinkOf(NetSession session) => _links[session];

    /// <summary>Enters and waits until the player is in.</summary>
    public NetSession Join(string name)
    {
        NetSession session = Enter(name);
        Run(0.3);
        Assert.Equal(SessionState.Joined, session.State);
        return session;
    }

    /// <summary>As if the game had been killed: nothing is sent any more, not even a good-bye.</summary>
    public void Crash(NetSession session) => Players.Remove(session);

    public void Run(double seconds, Action? each = null)
    {
        for (double end = Now + seconds; Now < end; Now += 0.01)
        {
            _network.Step(Now);
            _host.Step(Now);
            foreach (NetSession player in Players.ToArray())
                player.Update(Now);
            each?.Invoke();
        }
    }

    public void Dispose() => _host.Dispose();
}
