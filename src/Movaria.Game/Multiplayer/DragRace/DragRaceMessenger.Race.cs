using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// From the start to the result.
internal sealed partial class DragRaceMessenger
{
    /// <summary>
    /// A racer who isn't in time says so himself. When even that doesn't come for so long, the other has won. By then the room
    /// has dropped whoever has lost the connection: he can't come back with a better time, and take both stakes as well.
    /// </summary>
    private const float NewsLimit = 8;

    /// <summary>Seconds without a word from the room. Whoever has lost the connection himself can't tell that the other is late.</summary>
    private const double LongestSilence = 1;

    /// <summary>Seconds since green from which the opponent's news may be missed, also when the race clock has long stood still.</summary>
    private double _listensSince;

    /// <summary>The local car has crossed the line of a strip.</summary>
    /// <param name="time">Seconds since green, worked out within the step.</param>
    public void OnLocalPlayerHitFinishLine(DragRaceSetup setup, float time)
    {
        if (!Busy || setup != _ctx.RaceSetup || _ctx.LocalFinishedRace || _ctx.PublishedStatsAlready || _ctx.SinceGreen < 0)
            return;

        (_ctx.LocalFinishedRace, _listensSince) = (true, _ctx.SinceGreen);
        _ctx.PlayerResults = Measured(MathF.Min(time, RACE_TIMER_SECONDS));
        Note($"Local player hit finish line with time : {_ctx.PlayerResults.Time}");
        _racer.Stop();
        if (_ctx.IsSolo)
        {
            OnRaceFinished();
            return;
        }

        _messenger.Publish(Topics.DragRace.LOCAL_PLAYER_FINISHED);
        TellFinish();
    }

    private void TellFinish()
    {
        var own = _ctx.PlayerResults;
        _ctx.Opponent?.Send(To.Owner, new FinishedRace(own.Time, own.MaxSpeedKmh, own.ZeroToOneHundred));
    }

    private void OnStartRace(PlayerId sender, StartRace start)
    {
        bool isExpected = start.IsRematch ? _ctx.PublishedStatsAlready && _ctx.WantRematch : _waitingForRace && !_ctx.HasRaceStarted;
        if (!IsOpponent(sender) || _ctx.IsOrganizer || _ctx.RaceSetup is null || !isExpected || !CanPayStake())
            return;

        // Nobody is held at the line for longer than any start takes.
        var latest = TickTimer.After(Session, RACE_SECONDS_TO_START);
        StartRace(start, start.Green.Target > latest.Target ? latest : start.Green);
    }

    private void StartRace(StartRace start, TickTimer green)
    {
        _race.Value = start.Green;
        _waitingForRace = false;
        _acceptedFrom = default;
        var setup = _ctx.RaceSetup!;
        var place = StartOf(setup);
        // Also before the first race: while the two were agreeing, an eager driver may have rolled over the line.
        _racer.TeleportTo(place);
        _racer.Prepare(place);
        _messenger.Publish(Topics.DragRace.DRAG_RACE_START);
        _messenger.Publish(Topics.DragRace.DRAG_RACE_PLACE_FLAG_GIRL, setup.FlagGirlPosition);
        Note($"RPC_StartRace  R:{start.IsRematch} {green.Remaining(Session)}");
        _ctx.StartCountdown(green);
        if (start.IsRematch)
            _messenger.Publish(Topics.DragRace.REMATCH_STARTED);
        Note($"TakePrizeMoney {_ctx.Stake}");
        _ctx.TakePrizeMoney();
        Note("OnPreRaceLocal");
    }

    private void OnFinishedRace(PlayerId sender, FinishedRace finish)
    {
        if (!IsOpponent(sender) || !IsOpponentInThisRace || _ctx.OpponentFinishedRace || _ctx.PublishedStatsAlready)
            return;

        _ctx.OpponentFinishedRace = true;
        _ctx.OpponentResults = _ctx.OpponentResults with
        {
            Time = MathF.Max(0, finish.Time),
            MaxSpeedKmh = finish.MaxSpeed,
            ZeroToOneHundred = finish.ZeroToOneHundred,
        };
    }

    /// <summary>
    /// The race is decided when both have told their times. Who isn't there <see cref="DragRaceContext.FINISH_TIMER_SECONDS"/>
    /// after the first has none.
    /// </summary>
    private void Judge()
    {
        if (!_ctx.HasRaceStarted || _ctx.PublishedStatsAlready || _ctx.IsSolo)
            return;

        _ctx.OpponentHasStarted |= IsOpponentInThisRace;
        var (own, opponents) = (_ctx.PlayerResults.Time, _ctx.OpponentResults.Time);
        float limit = (own > 0 && opponents > 0 ? MathF.Min(own, opponents) : own + opponents) + DragRaceContext.FINISH_TIMER_SECONDS;
        if (_ctx.LocalFinishedRace)
        {
            if (own > limit)
                _ctx.PlayerResults = _ctx.PlayerResults with { Time = 0 };
            if (opponents > limit)
                _ctx.OpponentResults = _ctx.OpponentResults with { Time = 0 };
            if (Session.Silence > LongestSilence)
                _listensSince = _ctx.SinceGreen;
            if (_ctx.OpponentFinishedRace || _ctx.SinceGreen > _listensSince + DragRaceContext.FINISH_TIMER_SECONDS + NewsLimit)
                OnRaceFinished();
        }
        else if (opponents > 0 && _ctx.SinceGreen > limit)
        {
            Note("ctx.RaceExpireTimer.ExpiredOrNotRunning - ");
            _ctx.PlayerResults = Measured(time: 0);
            TellFinish();
            OnRaceFinished();
        }
    }

    private void OnRaceFinished(bool opponentHasLeft = false)
    {
        Note($"Finished race with these times - local :{_ctx.PlayerResults.Time} | opponent : {_ctx.OpponentResults.Time}");
        if (_ctx.SinceGreen < 0)
            _ctx.StopCountdown();
        _racer.Stop();
        bool won = _ctx.PublishRaceStats(opponentHasLeft);
        Note($"OnRaceFinishedLocal | won : {won}");
        if (won)
        {
            Note($"AddPrizeMoney {_ctx.Prize}");
            _ctx.AddPrizeMoney();
        }

        // His vote may have come before our result.
        if (_ctx.OpponentWantsRematch)
            _messenger.Publish(Topics.DragRace.OPPONENT_WANTS_REMATCH);
    }

    private void VoteForRematch()
    {
        if (!Busy || !_ctx.PublishedStatsAlready || _ctx.WantRematch || _ctx.RaceSetup is null)
            return;

        Note($"sending rematch request. IsSolo: {_ctx.IsSolo}");
        _ctx.WantRematch = true;
        if (_ctx.IsSolo)
        {
            StartBoth(isRematch: true);
            return;
        }

        _ctx.Opponent!.Send(To.Owner, new WantsRematch());
        CheckRematch();
    }

    private void OnWantsRematch(PlayerId sender)
    {
        if (!IsOpponent(sender) || !IsOpponentInThisRace)
            return;

        // His result may be there before ours.
        _ctx.OpponentWantsRematch = true;
        _messenger.Publish(Topics.DragRace.OPPONENT_WANTS_REMATCH);
        CheckRematch();
    }

    private void CheckRematch()
    {
        if (!_ctx.IsOrganizer || !_ctx.PublishedStatsAlready || !_ctx.WantRematch || !_ctx.OpponentWantsRematch)
            return;

        Note("Should rematch ....");
        StartBoth(isRematch: true);
    }

    private bool IsOpponentInThisRace => _ctx.HasRaceStarted && _ctx.Opponent?.Race == Race;

    private DragRacePlayerResults Measured(float time) =>
        _ctx.PlayerResults with
        {
            Time = time,
            MaxSpeedKmh = _racer.MaxSpeed,
            ZeroToOneHundred = _racer.ZeroToOneHundred,
        };
}
