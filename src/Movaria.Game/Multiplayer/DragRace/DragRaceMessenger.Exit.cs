using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// Whoever leaves, and the way home.
internal sealed partial class DragRaceMessenger
{
    private void OnLocalPlayerVotedForExitingMinigame()
    {
        Note("OnLocalPlayerVotedForExitingMinigame");
        _ctx.Opponent?.Send(To.Owner, new VotedExit());
        OnRaceExitLocal();
    }

    /// <summary>
    /// The opponent left before he heard of the start, so he has put in nothing, and there is nothing to win. If his connection
    /// broke, that is noticed only after green.
    /// </summary>
    private bool HasStartedAlone =>
        _ctx is { HasRaceStarted: true, PublishedStatsAlready: false, OpponentHasStarted: false } && !IsOpponentInThisRace;

    /// <summary>The opponent has had enough, which takes this player out as well, but not before he has got what he has won.</summary>
    private void OnVotedExit(PlayerId sender)
    {
        if (!IsOpponent(sender))
            return;

        Note("RPC_VotedExit");
        if (HasStartedAlone)
            GiveBack(_ctx.StakeTaken);
        else if (_ctx.HasRaceStarted && !_ctx.PublishedStatsAlready)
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

        if (!_ctx.HasRaceStarted || _ctx.PublishedStatsAlready || HasStartedAlone)
        {
            if (HasStartedAlone)
                GiveBack(_ctx.StakeTaken);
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

    private void CancelRace()
    {
        OnRaceExitLocal();
        _messenger.Publish(Topics.DragRace.OPPONENT_DISCONNECTED);
    }

    /// <summary>Back to where the player was, in every way. Each race ends here, also one that never began.</summary>
    private void OnRaceExitLocal()
    {
        Note("OnRaceExitLocal");
        (_waitingForRace, _acceptedFrom, _requested, _race.Value) = (false, default, null, TickTimer.None);
        _ctx.StopCountdown();
        ReleaseCurrentRaceSetupReservation();
        if (_ctx.InitialPlace is { } place)
            _racer.GoBackTo(place);
        _racer.Release(wasPrepared: _ctx.HasRaceStarted);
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
