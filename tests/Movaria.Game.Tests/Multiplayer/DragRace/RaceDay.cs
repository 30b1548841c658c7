using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Lobby;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Timing;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

/// <summary>A room with one drag strip, and racers without cars, in simulated time.</summary>
internal sealed class RaceDay : IDisposable
{
    private const double Step = 0.02;

    private readonly RoughNetwork _network;
    private readonly RoomHost _host = new("1", _ => { });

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
        Assert.True(_host.Open(new RoomOptions { Name = "strip" }));
    }

    public List<PaperRacer> Racers { get; } = [];

    public double Now { get; private set; }

    /// <summary>What all games have logged.</summary>
    public List<(double Time, string Line)> Log { get; } = [];

    public PaperRacer Join(string name)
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
        var racer = new PaperRacer(this, new NetSession(link, options), name) { Link = link };
        Racers.Add(racer);
        Until(() => racer.Session.State == SessionState.Joined);
        racer.Begin();
        Until(() => racer.Strip.IsAlive);
        // The clocks agree after some answers.
        Run(5);
        return racer;
    }

    /// <summary>As if the game had been killed: it doesn't even say good-bye.</summary>
    public void Kill(PaperRacer racer) => Racers.Remove(racer);

    /// <summary>Its host has left.</summary>
    public void CloseRoom() => _host.Dispose();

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

    public void Dispose()
    {
        foreach (var racer in Racers)
            racer.Dispose();
        _host.Dispose();
    }
}

/// <summary>A player whose car is a number: the seconds that it will take.</summary>
internal sealed class PaperRacer(RaceDay day, NetSession session, string name) : IDragRacer, IDisposable
{
    private readonly GameHost _game = new();

    public string Name => name;

    public required RoughLink Link { get; init; }

    public NetSession Session => session;

    public DragRaceMessenger Messenger { get; private set; } = null!;

    public DragRaceSetup Strip { get; private set; } = null!;

    public int Money { get; set; } = 20_000;

    /// <summary>Null for who never arrives.</summary>
    public float? Takes { get; set; }

    /// <summary>What a race has cost him or brought.</summary>
    public event Action<TickTimer, int>? Paid;

    /// <summary>He stands at the line and hasn't been let go yet, or drives.</summary>
    public event Action? Prepared;

    public DragRaceInvitationPayload? Invitation { get; private set; }

    public List<DragRaceResults> Results { get; } = [];

    /// <summary>The moments in which he was let go, in true time.</summary>
    public List<double> Greens { get; } = [];

    public bool IsStanding { get; private set; } = true;

    public bool WasReleased { get; private set; }

    public bool KnowsThatOpponentIsGone { get; private set; }

    public bool WasToldOfMoney { get; private set; }

    public Pose? Place { get; private set; } = Pose.At(new Vector3(0, 0, 500));

    public CarFigures Figures => new(300, 400, 1500);

    public int MaxSpeed => 150;

    public float ZeroToOneHundred => 5;

    private Messenger Topic => _game.Get<Messenger>();

    public void Begin()
    {
        Strip = session.AddSceneObject(
            1,
            new DragRaceSetup
            {
                Log = _game.Log,
                PositionA = Pose.At(new Vector3(-2, 0, 0)),
                PositionB = Pose.At(new Vector3(2, 0, 0)),
            }
        );
        Messenger = session.Spawn(new DragRaceMessenger());
        var car = session.Spawn(new NetworkCar { Variation = { Value = "pip_Bodykit_1" } });
        session.Spawn(new NetworkPlayer { Nickname = name, Car = { Value = car.Id } });
        _game.Log.Written += entry => day.Log.Add((day.Now, $"{name}: {entry.Message}"));
        Messenger.Begin(this, Topic, _game.Log);
        Topic.Subscribe(Topics.DragRace.INVITATION_RECEIVED, invitation => Invitation = invitation);
        Topic.Subscribe(Topics.DragRace.INVITATION_CANCELLED, () => Invitation = null);
        Topic.Subscribe(Topics.DragRace.DRAG_RACE_DONE, Results.Add);
        Topic.Subscribe(Topics.DragRace.OPPONENT_DISCONNECTED, () => KnowsThatOpponentIsGone = true);
    }

    public void Advance(double now)
    {
        session.Update(now);
        session.BeginStep();
        if (Messenger is not { IsAlive: true })
            return;

        Strip.SanitizeDisconnectedPlayers();
        Messenger.Tick();
        if (!IsStanding && Takes is { } seconds && Messenger.SinceGreen >= seconds)
            Messenger.OnLocalPlayerHitFinishLine(Messenger.RaceSetup!, seconds);
    }

    public void Accept()
    {
        var invitation = Invitation!.Value;
        Invitation = null;
        Messenger.AcceptRace(invitation.Requester, invitation.Stake);
    }

    public void WantRematch() => Topic.Publish(Topics.DragRace.RACE_AGAIN);

    public void Exit() => Topic.Publish(Topics.DragRace.DRAG_EXIT_MINIGAME);

    public bool CanPay(int stake)
    {
        WasToldOfMoney |= Money < stake;
        return Money >= stake;
    }

    public int TakeStake(int stake)
    {
        int taken = Math.Min(stake, Money);
        Pay(-taken);
        return taken;
    }

    public void PayPrize(int prize) => Pay(prize);

    public void GiveBack(int taken) => Pay(taken);

    public void TeleportTo(in Pose place) => Place = place;

    public void GoBackTo(in Pose place) => Place = place;

    public void Prepare(in Pose start)
    {
        IsStanding = true;
        Prepared?.Invoke();
    }

    public void SetOff()
    {
        IsStanding = false;
        Greens.Add(day.Now);
    }

    public void Stop() => IsStanding = true;

    public void Release(bool wasPrepared) => WasReleased = true;

    public void Dispose()
    {
        session.Dispose();
        _game.Dispose();
    }

    private void Pay(int money)
    {
        Money += money;
        Paid?.Invoke(Messenger.Race, money);
    }
}
