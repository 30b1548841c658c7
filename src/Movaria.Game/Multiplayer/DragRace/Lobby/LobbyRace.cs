using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.DragRace.Car;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using static Movaria.Game.Multiplayer.DragRace.Lobby.DragRaceMissionManager;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

/// <summary>The places of a strip's two lanes, and its tree.</summary>
internal readonly record struct DragRacePoints(Pose Left, Pose Right, SportsmanTree Tree);

/// <summary>One player's side of a race in a room of its own: his car, the lights and his money follow the referee.</summary>
internal sealed class LobbyRace(DragRaceMissionManager manager, DragRacePoints points) : Component
{
    [Inject]
    private DragRaces _races;

    private RacePhase _shown;
    private DragRaceContext _ctx = null!;
    private DragRacer _racer = null!;
    private int _place;
    private (string Own, string Opponents) _names;
    private double _reportAt;
    private PlayerFinished? _finish;
    private bool _isReady,
        _isLit,
        _isPaid,
        _isAlone,
        _opponentWantsRematch;

    private NetSession Session => manager.Session;

    private DragRaceResults Result
    {
        get
        {
            var result = manager.ResultFor(_place);
            return result with
            {
                PlayerResults = result.PlayerResults with { PlayerNickname = _names.Own },
                OpponentResults = result.OpponentResults with { PlayerNickname = _names.Opponents },
            };
        }
    }

    /// <summary>Seconds since green.</summary>
    public double SinceGreen => _ctx.SinceGreen;

    public bool IsRacing => _shown == RacePhase.Running && _finish is null && _ctx.SinceGreen >= 0;

    public void OnFinishLine(float time)
    {
        var finish = new PlayerFinished(time, _racer.MaxSpeed, _racer.ZeroToOneHundred);
        _finish = finish;
        _racer.Stop();
        Publish(Topics.DragRace.LOCAL_PLAYER_FINISHED);
        manager.Send(To.Owner, finish);
    }

    protected override void OnCreated()
    {
        _racer = _races.MakeRacer(() => (float)SinceGreen);
        _ctx = new DragRaceContext(Session, GameHost.Current.Get<Messenger>(), _racer) { Stake = _races.Stake };
        Listen(Topics.DragRace.RACE_AGAIN, () => manager.Send(To.Owner, new RaceAgain()));
        Listen(Topics.DragRace.DRAG_EXIT_MINIGAME, GameStateManager.Instance.LoadMainMenu);
        Session.PlayerLeft += OnPlayerLeft;
        Session.Closed += OnRoomClosed;
    }

    protected override void OnDestroyed()
    {
        Session.PlayerLeft -= OnPlayerLeft;
        Session.Closed -= OnRoomClosed;
    }

    protected override void OnFixedStep()
    {
        if (!manager.IsAlive || _isAlone)
            return;

        if (!_isReady && LevelManager.Instance.PlayerCar.Alive is { IsAwake: true } car)
        {
            _isReady = true;
            manager.Send(To.Owner, new SetPlayerReady(car.Design.Id, _ctx.Stake));
        }

        // While the engine is off, they would go out again.
        if (!_isLit && LevelManager.Instance.PlayerCar.Alive is { Engine.Ignition: true } running)
        {
            _isLit = true;
            running.Object.GetRequired<CarContainer>().CarState.LightsState.Set(LightsState.HighBeamLights);
        }

        manager.Update();
        if (manager.Phase != _shown)
            Follow(_shown = manager.Phase);
        if (manager.WantsRematch(1 - _place) is var wants && wants != _opponentWantsRematch && (_opponentWantsRematch = wants))
            Publish(Topics.DragRace.OPPONENT_WANTS_REMATCH);
        _ctx.SimulateCountdown();
        if (_ctx.ShouldStartRace())
        {
            _racer.SetOff();
            Publish(Topics.DragRace.GREEN_LIGHT);
        }

        if (!IsRacing || SinceGreen < _reportAt)
            return;

        // Who isn't in time is shown with his speed all the same.
        _reportAt = SinceGreen + 1;
        manager.Send(To.Owner, new PlayerFinished(Time: 0, _racer.MaxSpeed, _racer.ZeroToOneHundred));
    }

    private void Follow(RacePhase phase)
    {
        if (phase == RacePhase.Running)
            Start();
        else if (phase == RacePhase.Over)
            End(Result);
        else if (phase == RacePhase.Off)
        {
            // He may not have heard of the start.
            Publish(Topics.DragRace.DRAG_OPPONENT_BOUND);
            CallOff();
        }
    }

    private void Start()
    {
        // The winner gets both stakes, so nobody races without the whole of his.
        if (!_racer.CanPay(_ctx.Stake))
        {
            manager.Send(To.Owner, new TellStake(IsPaid: false));
            CallOff();
            return;
        }

        if (_ctx.HasRaceStarted)
            Publish(Topics.DragRace.REMATCH_STARTED);
        // Noted, since neither can be told once the other one has left.
        _place = PlaceOf(Session, Session.LocalPlayer);
        _names = (NameOf(isOpponent: false), NameOf(isOpponent: true));
        (_finish, _isPaid, _reportAt) = (null, false, 1);
        Publish(Topics.DragRace.DRAG_OPPONENT_BOUND);
        // Who has an odd number starts on the right.
        var start = Session.LocalPlayer.Number % 2 == 1 ? points.Right : points.Left;
        Publish(Topics.DragRace.MOVE_CARS_TO_START);
        _racer.TeleportTo(start);
        _racer.Prepare(start);
        Publish(Topics.DragRace.DRAG_RACE_START);
        Publish(Topics.DragRace.START_SPORTSMAN_TREE);
        _ctx.StartCountdown(manager.Green);
        points.Tree.StartLights(Session, manager.Green);
        _ctx.TakePrizeMoney();
        manager.Send(To.Owner, new TellStake(IsPaid: true));
    }

    private void End(in DragRaceResults result)
    {
        _racer.Stop();
        Log.Info("DRAG RACE DONE!");
        Publish(Topics.DragRace.DRAG_RACE_DONE, result);
        if (result.Won)
            Pay();
        _isPaid = true;
    }

    /// <summary>
    /// Whoever is left alone in a race has won it, if the other had put in his stake. After the result there is nothing more
    /// to win, and nothing begins here any more.
    /// </summary>
    private void OnPlayerLeft(Player player, Departure departure)
    {
        if (_shown == RacePhase.Running && !manager.HasPaid(1 - _place))
        {
            CallOff();
            return;
        }

        _isAlone = true;
        if (_shown == RacePhase.Running)
        {
            _ctx.StopCountdown();
            points.Tree.StopLights();
            _shown = RacePhase.Over;
            End(ResultAlone());
        }

        Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    private string NameOf(bool isOpponent)
    {
        foreach (var player in Session.Players)
        {
            if (player.Id != Session.LocalPlayer == isOpponent)
                return DragRaceContext.ResolveNickname(Session, player.Id);
        }

        return "";
    }

    /// <summary>If both were through already, their times count, also when the referee has left with the last report.</summary>
    private DragRaceResults ResultAlone()
    {
        var result = Result;
        if (_finish is not { } finish || result.OpponentResults.Time <= 0)
            return result with { Won = true, OpponentDisconnectedMidRace = true };

        var own = result.PlayerResults with { Time = finish.Time, MaxSpeedKmh = finish.MaxSpeed, ZeroToOneHundred = finish.ZeroToOneHundred };
        return result with { PlayerResults = own, Won = DragRaceContext.IsWon(own.Time, result.OpponentResults.Time) };
    }

    /// <summary>Who leaves the room or loses the connection has lost. If the room ends for both, nobody has won.</summary>
    private void OnRoomClosed(string reason)
    {
        if (reason != "" && _ctx.HasRaceStarted && _shown != RacePhase.Off)
        {
            // The other one is still there, and gets both stakes.
            _isPaid |= reason != Link.RoomClosed;
            CallOff();
        }

        _isAlone = true;
    }

    /// <summary>The race is off: the player gets back what he has put in, and his car.</summary>
    private void CallOff()
    {
        if (!_isPaid)
            _ctx.GiveBackBetMoney();
        (_shown, _isPaid, _isAlone) = (RacePhase.Off, true, true);
        _ctx.StopCountdown();
        points.Tree.StopLights();
        _racer.Release(wasPrepared: _ctx.HasRaceStarted);
        Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    private void Pay()
    {
        if (!_isPaid)
            _ctx.AddPrizeMoney();
    }
}
