/*
 * Carries a challenge from the invitation to the agreement, where Organize takes over. The
 * challenger keeps his offer in _sent and sends InviteToRace; the invited player's messenger
 * checks it, keeps it in _received and publishes it for the screen. AcceptRace sends the answer,
 * which OnAcceptRace compares with _sent on the challenger's side before it organises the race or
 * calls it off. Each side goes by its own record, in which player, stake and deadline must all
 * match, and clears it on use, so that one offer can't lead to two races.
 */
using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// From the challenge to the agreement.
internal sealed partial class DragRaceMessenger
{
    /// <summary>So long the invitation stays on the other's screen.</summary>
    public const int InvitationSeconds = 20;

    /// <summary>The answer needs its time on the way.</summary>
    private const int AnswerSeconds = InvitationSeconds + 3;

    /// <summary>
    /// There is one place for each direction: a newer invitation replaces the one received before.
    /// The default value stands for no offer.
    /// </summary>
    private Offer _sent,
        _received;

    /// <summary>Whose invitation this player has accepted, until the race starts.</summary>
    private PlayerId _acceptedFrom;

    /// <summary>He races, or waits for a race that is agreed: another agreement would mix up the two stakes.</summary>
    private bool IsTaken => Busy || _waitingForRace;

    /// <summary>Challenges somebody. Only one invitation is open at a time: a new one withdraws the last.</summary>
    public void InviteToRace(PlayerId who, int stake)
    {
        if (!DragRaceChallengeEligibility.CanInitiatorChallenge(Session, Me))
        {
            _log.Warning("DragRaceMessenger: Cannot invite another player while the local active car is listed for sale.");
            return;
        }

        if (!DragRaceChallengeEligibility.CanTargetBeChallenged(Session, who))
        {
            _log.Warning("DragRaceMessenger: Cannot invite a player whose active car is listed for sale.");
            return;
        }

        if (IsTaken || !DragRaceSetup.HasAvailableLobbySlot(Session) || Of(Session, who) is not { } invited)
            return;

        // The withdrawal goes out before the new invitation because it is matched by sender alone:
        // coming later, it would wipe out a new offer to the same player.
        if (_sent.With.IsSomebody)
            Of(Session, _sent.With)?.Send(To.Owner, new CancelInvite());
        // An offer made at 100 counts until just before 123: 20 seconds on the screen and 3 for
        // the way.
        _sent = new Offer(who, stake, Session.Now + AnswerSeconds);
        Figures = _racer.Figures;
        invited.Send(To.Owner, new InviteToRace(stake));
        _messenger.Publish(Topics.DragRace.DRAG_INVITATION_SENT);
    }

    /// <summary>The player takes the invitation that is open.</summary>
    public void AcceptRace(DragRaceMessenger requester, int stake)
    {
        // The stake is compared as well, so an answer to an older invitation can't agree to a
        // newer one with another stake.
        bool isOpen = _received.Is(requester.Owner, stake, Session.Now);
        if (!isOpen || !requester.IsAlive || IsTaken || requester.Busy || !DragRaceSetup.HasAvailableLobbySlot(Session))
            return;

        if (!DragRaceChallengeEligibility.CanAcceptPendingChallenge(Session, Me, requester.Owner))
        {
            _log.Warning("DragRaceMessenger: Cannot accept pending invite because a participant is no longer eligible for drag racing.");
            return;
        }

        _received = default;
        // OnGetReady lets the organiser call this player only if sender and stake match what is
        // stored here. _sent is left alone, so that a crossing acceptance can still be recognised.
        _acceptedFrom = requester.Owner;
        (_ctx.IsOrganizer, _ctx.Stake) = (false, stake);
        SetRaceStartTimeoutTimer();
        requester.Send(To.Owner, new AcceptRace(stake));
        _messenger.Publish(Topics.DragRace.DRAG_INVITATION_ACCEPTED);
    }

    private void OnInviteToRace(PlayerId sender, InviteToRace invitation)
    {
        Note($"RPC_InviteToRace {invitation.Stake} {Me.Number}  busy : {Busy}");
        if (!DragRaceChallengeEligibility.CanTargetBeChallenged(Session, Me))
        {
            _log.Warning("DragRaceMessenger: Ignored invite because this player's active car is listed for sale.");
            return;
        }

        // An unwelcome invitation is dropped without an answer, and the challenger's offer simply
        // runs out.
        bool isWelcome = DragRaceChallengeEligibility.CanShowIncomingChallengePopup() && !IsTaken && DragRaceSetup.HasAvailableLobbySlot(Session);
        if (!isWelcome || !Stakes.Contains(invitation.Stake) || Of(Session, sender) is not { } requester)
            return;

        _received = new Offer(sender, invitation.Stake, Session.Now + AnswerSeconds);
        string name = DragRaceContext.ResolveNickname(Session, sender);
        _messenger.Publish(Topics.DragRace.INVITATION_RECEIVED, new DragRaceInvitationPayload(requester, name, invitation.Stake, InvitationSeconds));
    }

    private void OnCancelInvite(PlayerId sender)
    {
        // A late withdrawal from somebody else must not remove the invitation that is open now.
        if (_received.With != sender)
            return;

        _received = default;
        _messenger.Publish(Topics.DragRace.INVITATION_CANCELLED);
    }

    private void OnAcceptRace(PlayerId sender, AcceptRace acceptance)
    {
        Note($"RPC_AcceptRace {acceptance.Stake} {Me.Number}");
        // Both may have accepted each other's invitation at the same moment: the one with the lower number organises.
        bool hasCrossed = _waitingForRace && _acceptedFrom == sender;
        // Waiting for a race normally rules out another agreement, except when this player is
        // waiting for the very sender whose acceptance has crossed his own.
        bool isExpected = _sent.Is(sender, acceptance.Stake, Session.Now) && !Busy && (!_waitingForRace || hasCrossed);
        if (!isExpected)
        {
            if (Busy)
                Note("someone accepted race while you're already in a race. aborting.");
            // The sender is already waiting for the race, so he has to be told that it is off.
            Of(Session, sender)?.Send(To.Owner, new AbortPendingRace());
            return;
        }

        _sent = default;
        if (!DragRaceChallengeEligibility.CanAcceptPendingChallenge(Session, sender, Me))
        {
            _log.Warning("DragRaceMessenger: Rejected pending invite accept because a participant is no longer eligible for drag racing.");
            Of(Session, sender)?.Send(To.Owner, new AbortPendingRace());
            return;
        }

        // With numbers 2 and 5, player 5 returns here and keeps _acceptedFrom, by which he
        // recognises the call to the start from player 2, who goes on to organise.
        if (hasCrossed && sender.Number < Me.Number)
        {
            Note($"Cross-accept detected. Me={Me.Number} lost tiebreak vs them={sender.Number}. Deferring to opponent as organizer.");
            return;
        }

        if (hasCrossed)
            Note($"Cross-accept detected. Me={Me.Number} won tiebreak vs them={sender.Number}. Proceeding as organizer.");
        // The organiser is called by nobody, so he forgets whom he accepted. If no strip is free,
        // Organize gets null and calls the race off for both.
        _acceptedFrom = default;
        Organize(sender, acceptance.Stake, DragRaceSetup.GetRandomAvailableDragRaceSetup(Session));
    }

    /// <summary>What was offered to whom, or by whom, and until when it counts.</summary>
    private readonly record struct Offer(PlayerId With, int Stake, double Until)
    {
        public bool Is(PlayerId with, int stake, double now) => With.IsSomebody && With == with && Stake == stake && now < Until;
    }
}
