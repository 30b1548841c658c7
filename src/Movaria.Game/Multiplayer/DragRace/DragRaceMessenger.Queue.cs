using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// Waiting at a strip for somebody to race with, or driving alone.
internal sealed partial class DragRaceMessenger
{
    /// <summary>The strip where this player wants to wait or does.</summary>
    private DragRaceSetup? _queuedAreaSetup;
    private bool _isQueued,
        _wantsSolo;
    private double _askQueueAt;

    /// <summary>A guest has lost his place by the time the host calls him to the start.</summary>
    private (DragRaceSetup? Setup, double Until) _lastQueue;

    /// <summary>The strip has been taken for a run alone, or not.</summary>
    public event Action<DragRaceSetup, bool>? SoloStartAnswered;

    public void RequestJoinAreaQueue(DragRaceSetup setup)
    {
        if (Busy)
            return;

        if (_queuedAreaSetup != setup)
            RequestLeaveAreaQueue();
        (_queuedAreaSetup, _isQueued, _askQueueAt) = (setup, setup.IsPlayerQueued(Me), 0);
    }

    public void RequestLeaveAreaQueue()
    {
        _queuedAreaSetup?.Send(To.Owner, new RequestAreaQueueLeave());
        (_queuedAreaSetup, _isQueued, _wantsSolo) = (null, false, false);
    }

    public void RequestSoloStartFromQueue(DragRaceSetup setup)
    {
        if (!Busy && IsQueuedInArea(setup) && setup.AreaQueueHost.Value == Me)
            (_wantsSolo, _askQueueAt) = (true, 0);
        else
            SoloStartAnswered?.Invoke(setup, false);
    }

    public bool IsQueuedInArea(DragRaceSetup setup) => _queuedAreaSetup == setup;

    private bool HasQueuedWith(PlayerId host, DragRaceSetup setup) =>
        !_waitingForRace && _lastQueue.Setup == setup && Session.Now < _lastQueue.Until && setup.AllocatedBy.Value == host;

    private void FollowStrips()
    {
        FollowReservation();
        FollowQueue();
        bool mayBeCalled = _waitingForRace || Session.Now < _lastQueue.Until;
        if (mayBeCalled || Session.Now < _askAt)
            return;

        // One that was granted too late, or whose release got lost.
        _askAt = Session.Now + AskAgainAfter;
        foreach (var setup in DragRaceSetup.AllIn(Session))
        {
            if (setup != _ctx.RaceSetup && setup.IsParticipant(Me))
                setup.Send(To.Owner, new ReleaseFullReservation());
        }
    }

    private void FollowQueue()
    {
        if (_queuedAreaSetup is not { } setup)
            return;

        if (_wantsSolo)
            FollowSoloStart(setup);
        else if (setup.IsPlayerQueued(Me))
        {
            _isQueued = true;
            _lastQueue = (setup, Session.Now + OPPONENT_TIMEOUT_SECONDS);
            if (setup.AreaQueueHost.Value == Me && setup.AreaQueueGuest.Value is { IsSomebody: true } guest)
                StartAreaQueueRace(setup, guest);
        }
        else if (_isQueued || !setup.IsAlive || setup.IsReserved() || !setup.HasQueueCapacity())
            (_queuedAreaSetup, _isQueued) = (null, false);
        else if (IsTimeToAsk())
            setup.Send(To.Owner, new RequestAreaQueueJoin());
    }

    private void FollowSoloStart(DragRaceSetup setup)
    {
        if (setup.IsReservedFor(Me, PlayerId.None))
            OnAreaQueueSoloStartGranted(setup);
        else if (setup.AreaQueueHost.Value == Me && !setup.AreaQueueGuest.Value.IsSomebody)
        {
            if (IsTimeToAsk())
                setup.Send(To.Owner, new RequestAreaQueueSoloStart());
        }
        else
        {
            _wantsSolo = false;
            SoloStartAnswered?.Invoke(setup, false);
        }
    }

    private bool IsTimeToAsk()
    {
        if (Session.Now < _askQueueAt)
            return false;

        _askQueueAt = Session.Now + AskAgainAfter;
        return true;
    }

    /// <summary>The two in the queue race each other, for nothing but the honour.</summary>
    private void StartAreaQueueRace(DragRaceSetup setup, PlayerId guest)
    {
        if (Busy || _waitingForRace)
            return;

        if (Of(Session, guest) is not { Busy: false })
        {
            if (IsTimeToAsk())
                setup.Send(To.Owner, new RequestAreaQueueRaceAbort(Me, guest));
            return;
        }

        // He keeps his place until the strip is theirs: the guest may leave before.
        Organize(guest, stake: 0, setup);
    }

    private void OnAreaQueueSoloStartGranted(DragRaceSetup setup)
    {
        (_queuedAreaSetup, _isQueued, _wantsSolo) = (null, false, false);
        (_ctx.IsOrganizer, _ctx.Stake) = (true, 0);
        SetBusy();
        SoloStartAnswered?.Invoke(setup, true);
        TakePlace(setup);
        StartBoth(isRematch: false);
    }
}
