using Movaria.Game.Core;
using Movaria.Game.Driving;
using Movaria.Game.Multiplayer.DragRace.Car;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Objects;
using Movaria.Session.Rooms;
using Movaria.Session.Wire;
using static Movaria.Game.Multiplayer.DragRace.DragRacePhase;
using static Movaria.Game.Multiplayer.DragRace.Lobby.DragRaceMissionManager;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

/// <summary>The places of a strip's two lanes, and its tree.</summary>
internal readonly record struct DragRacePoints(Pose Left, Pose Right, SportsmanTree Tree);

/// <summary>One player's side of a race in a room of its own: his phase follows the referee. Once he is alone, nothing begins any more.</summary>
internal sealed class LobbyRace(DragRaceMissionManager manager, DragRacePoints points) : Component
{
    [Inject]
    private DragRaces _races;

    private DragRaceContext _ctx = null!;
    private DragRacer _racer = null!;
    private int _place;
    private double _reportAt;
    private bool _isLit;

    /// <summary>Seconds since green.</summary>
    public double SinceGreen => _ctx.SinceGreen;

    public bool IsRacing => _ctx.Phase is Racing { HasFinished: false } && SinceGreen >= 0;

    /// <inheritdoc cref="DragRaceContext.HasStakeInRace"/>
    public bool HasStakeInRace => _ctx.HasStakeInRace;

    private NetSession Session => manager.Session;

    public void OnFinishLine(float time)
    {
        var race = (Racing)_ctx.Phase!;
        _ctx.Finish(race, time);
        Publish(Topics.DragRace.LOCAL_PLAYER_FINISHED);
        Report(time);
    }

    protected override void OnCreated()
    {
        _racer = _races.MakeRacer(() => (float)SinceGreen);
        _ctx = new DragRaceContext(Session, GameHost.Current.Get<Messenger>(), _racer) { Stake = _races.Stake };
        Listen(Topics.DragRace.RACE_AGAIN, () => manager.Send(To.Owner, new WantsRematch()));
        Listen(Topics.DragRace.DRAG_EXIT_MINIGAME, GameStateManager.Instance.LoadMainMenu);
        Listen(Topics.DragRace.COUNTDOWN, _ => Publish(Topics.DragRace.GREEN_LIGHT), digit => digit == 0);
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
        if (!manager.IsAlive || LevelManager.Instance.PlayerCar.Alive is not { IsAwake: true } car)
            return;

        if (_ctx.Phase is null)
        {
            _ctx.Phase = new AtLine();
            manager.Send(To.Owner, new SetPlayerReady(car.Design.Id, _ctx.Stake));
        }

        // While the engine is off, they would go out again.
        if (!_isLit && car.Engine.Ignition)
        {
            _isLit = true;
            car.Object.GetRequired<CarContainer>().CarState.LightsState.Set(LightsState.HighBeamLights);
        }

        manager.Update();
        Follow();
        _ctx.SimulateCountdown();
        if (_ctx.Phase is not Racing race || SinceGreen < _reportAt)
            return;

        // Who isn't in time is shown with his speed all the same. A time is told again, since there may be another referee by now.
        _reportAt = SinceGreen + 1;
        Report(race.Own.Time);
    }

    private void Follow()
    {
        switch (manager.State, _ctx.Phase)
        {
            case (RaceState.Racing, AtLine or Finished):
                Start();
                break;
            case (RaceState.Finished, Racing race):
                Decide(race);
                break;
            case (RaceState.Off, _):
                // He may not have heard of the start.
                Publish(Topics.DragRace.DRAG_OPPONENT_BOUND);
                CallOff();
                break;
            case (RaceState.Finished, Finished { OpponentWantsRematch: false } result) when manager.WantsRematch(1 - _place):
                result.OpponentWantsRematch = true;
                Publish(Topics.DragRace.OPPONENT_WANTS_REMATCH);
                break;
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

        // Noted, since neither can be told once the other one has left.
        _place = PlaceOf(Session, Session.LocalPlayer);
        _reportAt = 1;
        Publish(Topics.DragRace.DRAG_OPPONENT_BOUND);
        Publish(Topics.DragRace.MOVE_CARS_TO_START);
        // Who has an odd number starts on the right.
        var start = Session.LocalPlayer.Number % 2 == 1 ? points.Right : points.Left;
        var opponent = Session.Players.FirstOrDefault(player => player.Id != Session.LocalPlayer);
        _ctx.StartCountdown(manager.Green, start, points.Tree, opponent?.Id ?? PlayerId.None);
        Publish(Topics.DragRace.START_SPORTSMAN_TREE);
        manager.Send(To.Owner, new TellStake(IsPaid: true));
    }

    private void Report(float time) => manager.Send(To.Owner, new FinishedRace(time, _racer.MaxSpeed, _racer.ZeroToOneHundred));

    /// <summary>The referee may be the one who lies.</summary>
    private DragRacePlayerResults ResultOf(in DragRacePlayerResults known, int place)
    {
        var told = manager.ResultOf(place);
        return told with { Time = DragRaceContext.Believe(told.Time), PlayerNickname = known.PlayerNickname, Look = known.Look };
    }

    private void Decide(Racing race, bool opponentHasLeft = false)
    {
        race.Opponents = ResultOf(race.Opponents, 1 - _place);
        race.HasOpponentFinished = race.Opponents.Time > 0;
        // A game that was held up hears of the result and of a winner who has left at the same moment.
        if (manager.State == RaceState.Finished)
            (race.Own, race.HasFinished, race.HasOpponentFinished) = (ResultOf(race.Own, _place), true, true);
        _ctx.Decide(race, isSolo: false, opponentHasLeft);
        Log.Info("DRAG RACE DONE!");
    }

    /// <summary>
    /// Whoever is left alone in a race has won it, if the other had put in his stake, and if they weren't both through. After
    /// the result there is nothing more to win.
    /// </summary>
    private void OnPlayerLeft(Player player, Departure departure)
    {
        if (_ctx.Phase is Racing race)
        {
            if (!manager.HasPaid(1 - _place))
            {
                CallOff();
                return;
            }

            Decide(race, opponentHasLeft: true);
        }

        Enabled = false;
        Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    /// <summary>
    /// If the room ends for both, nobody has won. Who leaves it or loses the connection has lost: the other one is still there,
    /// and gets both stakes.
    /// </summary>
    private void OnRoomClosed(string reason)
    {
        if (reason != "" && _ctx.Phase is Racing or Finished)
            CallOff(hasLost: reason != Link.RoomClosed);
        Enabled = false;
    }

    /// <summary>The race is off: the player gets back what he has put in, and his car.</summary>
    private void CallOff(bool hasLost = false)
    {
        if (_ctx.Phase is Racing && !hasLost)
            _ctx.GiveBackBetMoney();
        _ctx.End();
        Enabled = false;
        Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }
}
