using Movaria.Game.Cars.Performance;
using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.Multiplayer.Players;
using Movaria.Game.Multiplayer.Vehicles;
using Movaria.Game.Online.Friends;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Timing;

namespace Movaria.Game.Tests.Multiplayer.DragRace;

/// <summary>A player whose car is a number: the seconds that it will take.</summary>
internal sealed class PaperRacer(RaceDay day, NetSession session, string name) : IDragRacer, IDisposable
{
    private readonly GameHost _game = new();
    private OthersRequests? _requests;

    public string Name => name;

    public required RoughLink Link { get; set; }

    public NetSession Session { get; set; } = session;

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

    public bool KnowsThatTimeIsUp { get; private set; }

    public bool KnowsThatRaceIsOff { get; private set; }

    /// <summary>Who has refused his challenges.</summary>
    public List<string> Refusals { get; } = [];

    public bool WasToldOfMoney { get; private set; }

    public Pose? Place { get; private set; } = Pose.At(new Vector3(0, 0, 500));

    public CarFigures Figures => new(300, 400, 1500);

    public int MaxSpeed => 150;

    public float ZeroToOneHundred => 5;

    private Messenger Topic => _game.Get<Messenger>();

    public void Begin()
    {
        Messenger = new DragRaceMessenger();
        _game.Log.Written += entry => day.Log.Add((day.Now, $"{name}: {entry.Message}"));
        GoOn();
        Topic.Subscribe(Topics.DragRace.INVITATION_RECEIVED, invitation => Invitation = invitation);
        Topic.Subscribe(Topics.DragRace.INVITATION_CANCELLED, () => Invitation = null);
        Topic.Subscribe(Topics.DragRace.DRAG_RACE_DONE, Results.Add);
        Topic.Subscribe(Topics.DragRace.OPPONENT_DISCONNECTED, () => KnowsThatOpponentIsGone = true);
        Topic.Subscribe(Topics.DragRace.TIME_IS_UP, () => KnowsThatTimeIsUp = true);
        Topic.Subscribe(Topics.DragRace.RACE_OFF, () => KnowsThatRaceIsOff = true);
        Topic.Subscribe(Topics.DragRace.INVITATION_DECLINED, Refusals.Add);
    }

    /// <summary>Brings his share into the session that he has now.</summary>
    public void GoOn()
    {
        Strip = Session.AddSceneObject(
            1,
            new DragRaceSetup
            {
                Log = _game.Log,
                PositionA = Pose.At(new Vector3(-2, 0, 0)),
                PositionB = Pose.At(new Vector3(2, 0, 0)),
            }
        );
        Session.Spawn(Messenger);
        var car = Session.Spawn(new NetworkCar { Variation = { Value = "pip_Bodykit_1" } });
        Session.Spawn(new NetworkPlayer { Nickname = name, Car = { Value = car.Id } });
        Messenger.Begin(this, Topic, _requests ??= new OthersRequests(_game.Time), _game.Log);
    }

    public void Advance(double now)
    {
        Session.Update(now);
        Session.BeginStep();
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

    public void Decline()
    {
        Invitation = null;
        Messenger.DeclineRace();
    }

    public void WantRematch() => Messenger.VoteForRematch();

    public void Exit() => Messenger.LeaveRace();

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
        Session.Dispose();
        _game.Dispose();
    }

    private void Pay(int money)
    {
        Money += money;
        Paid?.Invoke(Messenger.Race, money);
    }
}
