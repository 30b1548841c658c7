using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Lobby;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

/// <summary>A room with one drag strip, and racers without cars, in simulated time.</summary>
internal sealed class RaceDay : IDisposable
{
    private const double Step = 0.02;

    private readonly RoughNetwork _network;
    private RoomHost _host = new("1");

    public RaceDay(double delay = 0.01, double loss = 0, int seed = 1)
    {
        var roughness = new Roughness
        {
            Delay = delay,
            Jitter = delay / 5,
            Loss = loss,
            Duplicates = 0,
        };
        _network = new RoughNetwork(roughness, seed);
        OpenRoom();
    }

    public List<PaperRacer> Racers { get; } = [];

    public double Now { get; private set; }

    /// <summary>What all games have logged.</summary>
    public List<(double Time, string Line)> Log { get; } = [];

    public PaperRacer Join(string name)
    {
        var (session, link) = Enter(name);
        var racer = new PaperRacer(this, session, name) { Link = link };
        Racers.Add(racer);
        Until(() => racer.Session.State == SessionState.Joined);
        racer.Begin();
        SettleIn(racer);
        return racer;
    }

    /// <summary>The game that held the room is killed. Those who were in it notice, and go on in another.</summary>
    public void KillHost()
    {
        _host = new("1");
        Until(() => Racers.TrueForAll(racer => racer.Session.State == SessionState.Closed));
        OpenRoom();
        foreach (var racer in Racers)
        {
            (racer.Session, racer.Link) = Enter(racer.Name);
            Until(() => racer.Session.State == SessionState.Joined);
            racer.GoOn();
            SettleIn(racer);
        }
    }

    /// <summary>As if the game had been killed: it doesn't even say good-bye.</summary>
    public void Kill(PaperRacer racer) => Racers.Remove(racer);

    /// <summary>By a fault: nobody has left it.</summary>
    public void CloseRoom() => _host.Dispose();

    /// <summary>His game holds the room, and ends it as soon as he is out.</summary>
    public void LeaveAsHost(PaperRacer racer)
    {
        racer.Session.Dispose();
        _network.Step(Now + 0.1);
        _host.Dispose();
    }

    public void Run(double seconds)
    {
        for (double end = Now + seconds; Now < end; Now += Step)
        {
            _network.Step(Now);
            _host.Step(Now);
            foreach (var racer in Racers.ToArray())
                racer.Advance(Now);
        }
    }

    /// <returns>Seconds that it took.</returns>
    public double Until(Func<bool> condition, double atMost = 60)
    {
        double start = Now;
        while (!condition())
        {
            Assert.True(Now - start < atMost, $"not within {atMost} s");
            Run(Step);
        }

        return Now - start;
    }

    private void OpenRoom() => Assert.True(_host.Open(new RoomOptions { Name = "strip" }));

    private (NetSession Session, RoughLink Link) Enter(string name)
    {
        var (link, room) = _network.Connect();
        _host.Accept(room);
        var kinds = new ReplicaKinds()
            .Add<NetworkPlayer>(1)
            .Add<NetworkCar>(2)
            .Add<DragRaceMessenger>(3)
            .Add<DragRaceSetup>(4)
            .Add<DragRaceMissionManager>(5);
        var options = new SessionOptions
        {
            PlayerName = name,
            GameVersion = "1",
            Kinds = kinds,
            Room = "strip",
        };
        return (new NetSession(link, options), link);
    }

    private void SettleIn(PaperRacer racer)
    {
        Until(() => racer.Strip.IsAlive);
        // The clocks agree after some answers.
        Run(5);
    }

    public void Dispose()
    {
        foreach (var racer in Racers)
            racer.Dispose();
        _host.Dispose();
    }
}
