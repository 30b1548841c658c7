using Movaria.Game.Core;
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// From the start to the way home.
internal sealed partial class DragRaceMessenger
{
    /// <summary>
    /// A racer who isn't in time says so himself. When even that doesn't come for so long, the other has won.
    /// </summary>
    private const float NewsLimit = 4;

    /// <summary>Seconds since green, also when the race clock has long stood still.</summary>
    private double _crossedAt;

    /// <summary>The local car has crossed the line of a strip.</summary>
    /// <param name="time">Seconds since green, worked out within the step.</param>
    public void OnLocalPlayerHitFinishLine(DragRaceSetup setup, float time)
    {
        if (!Busy || setup != _ctx.RaceSetup || _ctx.LocalFinishedRace || _ctx.PublishedStatsAlready || _ctx.SinceGreen < 0)
            return;

        (_ctx.LocalFinishedRace, _crossedAt) = (true, _ctx.SinceGreen);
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
        if (!IsOpponent(sender) || _ctx.IsOrganizer || _ctx.RaceSetup is null || !isExpected)
            return;

        // Nobody is held at the line for longer than any start takes.
        var latest = TickTimer.After(Session, RACE_SECONDS_TO_START);
        StartRace(start.Green.Target > latest.Target ? start with { Green = latest } : start);
    }

    private void StartRace(StartRace start)
    {
        _waitingForRace = false;
        _acceptedFrom = default;
        var setup = _ctx.RaceSetup!;
        var place = StartOf(setup);
        // Also before the first race: while the two were agreeing, an eager driver may have rolled over the line.
        _racer.TeleportTo(place);
        _racer.Prepare(place);
        _messenger.Publish(Topics.DragRace.LEFT_RIGHT_INPUT_STATE, false);
        _messenger.Publish(Topics.DragRace.CAR_IN_PARKING, true);
        _messenger.Publish(Topics.DragRace.DRAG_RACE_START);
        _messenger.Publish(Topics.DragRace.DRAG_RACE_PLACE_FLAG_GIRL, setup.FlagGirlPosition);
        Note($"RPC_StartRace  R:{start.IsRematch} {start.Green.Remaining(Session)}");
        _ctx.StartCountdown(start.Green);
        if (start.IsRematch)
            _messenger.Publish(Topics.DragRace.REMATCH_STARTED);
        Note($"TakePrizeMoney {_ctx.Stake}");
        _ctx.TakePrizeMoney();
    }

    private void OnFinishedRace(PlayerId sender, FinishedRace finish)
    {
        if (!IsOpponent(sender) || !_ctx.HasRaceStarted || _ctx.OpponentFinishedRace || _ctx.PublishedStatsAlready)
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

        var (own, opponents) = (_ctx.PlayerResults.Time, _ctx.OpponentResults.Time);
        float limit = (own > 0 && opponents > 0 ? MathF.Min(own, opponents) : own + opponents) + DragRaceContext.FINISH_TIMER_SECONDS;
        if (_ctx.LocalFinishedRace)
        {
            if (own > limit)
                _ctx.PlayerResults = _ctx.PlayerResults with { Time = 0 };
            if (opponents > limit)
                _ctx.OpponentResults = _ctx.OpponentResults with { Time = 0 };
            if (_ctx.OpponentFinishedRace || _ctx.SinceGreen > _crossedAt + DragRaceContext.FINISH_TIMER_SECONDS + NewsLimit)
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
            Note($"AddPrizeMoney {2 * _ctx.Stake}");
            _ctx.AddPrizeMoney();
        }

        // His vote may have come before our result.
        if (_ctx.OpponentWantsRematch)
            _messenger.Publish(Topics.DragRace.OPPONENT_WANTS_REMATCH);
    }

    private void VoteForRematch()
    {
        if (!Busy || !_ctx.PublishedStatsAlready || _ctx.RaceSetup is null)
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
        if (!IsOpponent(sender) || !_ctx.HasRaceStarted)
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

    private void OnLocalPlayerVotedForExitingMinigame()
    {
        Note("OnLocalPlayerVotedForExitingMinigame");
        _ctx.Opponent?.Send(To.Owner, new VotedExit());
        OnRaceExitLocal();
    }

    /// <summary>The opponent has had enough, which takes this player out as well, but not before he has got what he has won.</summary>
    private void OnVotedExit(PlayerId sender)
    {
        if (!IsOpponent(sender))
            return;

        Note("RPC_VotedExit");
        if (_ctx.HasRaceStarted && !_ctx.PublishedStatsAlready)
        {
            // Who says that he had no time and leaves hasn't kept the other from winning.
            if (_ctx.OpponentFinishedRace && _ctx.OpponentResults.Time > 0)
                OnRaceFinished();
            else
                WinAgainstNobody();
        }

        OnRaceExitLocal();
        _messenger.Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    private void OnPlayerLeft(PlayerId player)
    {
        // His number may come back with somebody else.
        if (player == _sent.With)
            _sent = default;
        if (player == _received.With)
            OnCancelInvite(player);
        if (player == _acceptedFrom)
            AbortPendingRaceStart();
        if (!IsOpponent(player))
        {
            Note($"some player left but it wasn't the opponent. ID : {player.Number}");
            return;
        }

        if (!_ctx.HasRaceStarted || _ctx.PublishedStatsAlready)
        {
            Note("opponent left before race started! Cancelling race.");
            CancelRace();
            return;
        }

        WinAgainstNobody();
        _messenger.Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    /// <summary>The opponent has left in mid-race.</summary>
    private void WinAgainstNobody()
    {
        Note("opponent left mid-race! Showing finish popup with auto-win.");
        if (!_ctx.LocalFinishedRace)
            _ctx.PlayerResults = Measured(GetRaceTime());
        OnRaceFinished(opponentHasLeft: true);
    }

    private DragRacePlayerResults Measured(float time) =>
        _ctx.PlayerResults with
        {
            Time = time,
            MaxSpeedKmh = _racer.MaxSpeed,
            ZeroToOneHundred = _racer.ZeroToOneHundred,
        };

    private void CancelRace()
    {
        OnRaceExitLocal();
        _messenger.Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    /// <summary>Back to where the player was, in every way. Each race ends here, also one that never began.</summary>
    private void OnRaceExitLocal()
    {
        Note("OnRaceExitLocal");
        (_waitingForRace, _acceptedFrom, _requested) = (false, default, null);
        _ctx.StopCountdown();
        ReleaseCurrentRaceSetupReservation();
        if (_ctx.InitialPlace is { } place)
            _racer.GoBackTo(place);
        _racer.Release(wasPrepared: _ctx.HasRaceStarted);
        if (_ctx.HasRaceStarted)
        {
            _messenger.Publish(Topics.DragRace.LEFT_RIGHT_INPUT_STATE, true);
            _messenger.Publish(Topics.DragRace.SHOULD_DRIVE_MODE_BE_ENFORCED, false);
        }

        _busy.Value = false;
        _ctx.ResetContext();
    }

    private void ReleaseCurrentRaceSetupReservation()
    {
        if (_ctx.RaceSetup is not { } setup)
            return;

        setup.GraphicProps.Alive?.Active = false;
        setup.Send(To.Owner, new ReleaseFullReservation());
        _ctx.RaceSetup = null;
    }
}
