using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// From the agreement to the start line.
internal sealed partial class DragRaceMessenger
{
    private const double AskAgainAfter = 1;

    /// <summary>The strip that was asked for, until its fields tell whose it is.</summary>
    private DragRaceSetup? _requested;
    private double _askAt;

    /// <summary>This player gets the strip; the other one waits to be called.</summary>
    private void Organize(PlayerId opponent, int stake, DragRaceSetup? setup)
    {
        if (!BindOpponent(opponent) || setup is null)
        {
            Of(Session, opponent)?.Send(To.Owner, new AbortPendingRace());
            AbortPendingRaceStart();
            return;
        }

        (_ctx.IsOrganizer, _ctx.Stake) = (true, stake);
        if (!CanPayStake())
            return;

        SetBusy();
        SetRaceStartTimeoutTimer();
        (_requested, _askAt) = (setup, 0);
    }

    private void FollowReservation()
    {
        if (_requested is not { } setup)
            return;

        if (setup.IsReservedFor(Me, _ctx.OpponentPlayerRef))
        {
            Note($"RPC_GrantReservation {setup.Owner}");
            OnDragRaceSetupReserved(setup);
        }
        else if (!setup.IsAlive || setup.IsReserved())
        {
            Note($"RPC_DenyReservation {setup.Owner}");
            AbortPendingRace();
        }
        else if (Session.Now >= _askAt)
        {
            _askAt = Session.Now + AskAgainAfter;
            setup.Send(To.Owner, new RequestReservation(_ctx.OpponentPlayerRef));
        }
    }

    private void OnDragRaceSetupReserved(DragRaceSetup reserved)
    {
        Note("OnDragRaceSetupReserved");
        _requested = null;
        TakePlace(reserved);
        Note("Calling on the opponent RPC_GetReady");
        _ctx.Opponent?.Send(To.Owner, new GetReady(reserved.Id, _ctx.Stake));
    }

    private void OnGetReady(PlayerId sender, GetReady call)
    {
        Note("RPC_GetReady");
        bool isExpected =
            !Busy
            && Session.Find<DragRaceSetup>(call.Setup) is { } setup
            && setup.IsReservedFor(sender, Me)
            && call.Stake == _ctx.Stake
            && (_waitingForRace && _acceptedFrom == sender || HasQueuedWith(sender, setup));
        if (!isExpected || !BindOpponent(sender))
        {
            Of(Session, sender)?.Send(To.Owner, new AbortPendingRace());
            return;
        }

        if (!CanPayStake())
            return;

        SetBusy();
        if (!_waitingForRace)
            SetRaceStartTimeoutTimer();
        TakePlace(Session.Find<DragRaceSetup>(call.Setup)!);
        _ctx.Opponent!.Send(To.Owner, new OnReady());
    }

    private void OnOpponentReady(PlayerId sender)
    {
        if (!IsOpponent(sender) || !_ctx.IsOrganizer || !_waitingForRace || _ctx.RaceSetup is null)
            return;

        Note("RPC_OnReady");
        StartBoth(isRematch: false);
    }

    /// <summary>Both get the same moment, so it doesn't matter when each of them hears of it.</summary>
    private void StartBoth(bool isRematch)
    {
        if (!CanPayStake())
            return;

        var start = new StartRace(isRematch, TickTimer.After(Session, RACE_SECONDS_TO_START));
        _ctx.Opponent?.Send(To.Owner, start);
        StartRace(start, start.Green);
    }

    /// <summary>
    /// The winner gets both stakes, so nobody races without the whole of his. He may have spent his money since the race was
    /// agreed: he is told, and the race is off for both.
    /// </summary>
    private bool CanPayStake()
    {
        if (_racer.CanPay(_ctx.Stake))
            return true;

        Note($"not enough money for {_ctx.Stake}");
        _ctx.Opponent?.Send(To.Owner, new AbortPendingRace());
        // After a race, its result is still on the screen and must offer no other one.
        if (_ctx.HasRaceStarted)
            CancelRace();
        else
            AbortPendingRaceStart();
        return false;
    }

    private void OnAbortPendingRace(PlayerId sender)
    {
        if (_waitingForRace && (sender == _acceptedFrom || IsOpponent(sender)))
            AbortPendingRaceStart();
        // The start has come too late for him, so he isn't there.
        else
            OnVotedExit(sender);
    }

    /// <summary>Tells the opponent, too, if there is one already.</summary>
    private void AbortPendingRace()
    {
        _ctx.Opponent?.Send(To.Owner, new AbortPendingRace());
        AbortPendingRaceStart();
    }

    private void AbortPendingRaceStart() => OnRaceExitLocal();

    private bool IsOpponent(PlayerId player) => player.IsSomebody && player == _ctx.OpponentPlayerRef;

    private bool BindOpponent(PlayerId player)
    {
        Note("Binding opponent");
        if (Of(Session, player) is not { } opponent)
        {
            Note(
                Session.Find(player) is null
                    ? "ERROR : fail to get opponent DragRaceMessenger"
                    : "ERROR : player found but DragRaceMessenger component is missing"
            );
            return false;
        }

        _ctx.Bind(opponent);
        Note("Opponent bound");
        _messenger.Publish(Topics.DragRace.DRAG_OPPONENT_BOUND);
        return true;
    }

    /// <summary>Notes where the car is, and brings it to the start.</summary>
    private void TakePlace(DragRaceSetup setup)
    {
        _ctx.RaceSetup = setup;
        setup.GraphicProps.Alive?.Active = true;
        _ctx.InitialPlace ??= _racer.Place;
        if (_ctx.InitialPlace is { Position: var home })
            _log.Info($"TVX SaveInitialPositionRotation -  {home.X} {home.Y} {home.Z}");
        _racer.TeleportTo(StartOf(setup));
    }

    private Pose StartOf(DragRaceSetup setup) => _ctx.IsOrganizer ? setup.PositionA : setup.PositionB;
}
