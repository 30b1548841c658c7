using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>
/// The player's place in the queue at a strip, where he waits for somebody to race with or asks to drive alone. He loses it
/// when others take the strip with a challenge; then he asks for a new one until he drives away or races.
/// </summary>
internal sealed class StripQueue(DragRaceMessenger own)
{
    /// <summary>The strip at which this player waits or wants to wait.</summary>
    public DragRaceSetup? Strip { get; private set; }

    public bool WantsSoloStart { get; private set; }

    private PlayerId Me => own.Session.LocalPlayer;

    /// <summary>Nobody begins to wait at a strip that is taken.</summary>
    public void Join(DragRaceSetup strip)
    {
        if (own.Busy || strip == Strip || !IsOpen(strip))
            return;

        Leave();
        Strip = strip;
    }

    public void Leave()
    {
        Strip?.Send(To.Owner, new RequestAreaQueueLeave());
        (Strip, WantsSoloStart) = (null, false);
    }

    /// <summary>The two who waited have got the strip: its host is about to call.</summary>
    public bool IsCalledTo(DragRaceSetup strip) => strip == Strip && strip.CoAllocatedBy.Value == Me;

    public void AskForSoloStart(DragRaceSetup strip) => WantsSoloStart = !own.IsTaken && strip == Strip && strip.AreaQueueHost.Value == Me;

    /// <summary>Call it in each physics step.</summary>
    public void Step()
    {
        if (own.IsTaken)
            WantsSoloStart = false;
        else if (Strip is { } strip)
            Follow(strip);
    }

    private void Follow(DragRaceSetup strip)
    {
        if (WantsSoloStart && strip.IsReservedFor(Me, PlayerId.None))
            own.Organize(opponent: null, stake: 0, strip);
        else if (strip.IsPlayerQueued(Me))
            Wait(strip);
        else
        {
            WantsSoloStart = false;
            if (IsOpen(strip) && own.IsTimeToAsk())
                strip.Send(To.Owner, new RequestAreaQueueJoin());
        }
    }

    private void Wait(DragRaceSetup strip)
    {
        if (strip.AreaQueueHost.Value != Me)
            return;

        if (!strip.AreaQueueGuest.Value.IsSomebody)
        {
            if (WantsSoloStart && own.IsTimeToAsk())
                strip.Send(To.Owner, new RequestAreaQueueSoloStart());
        }
        // The two race each other without a stake. The host keeps his place until the strip is theirs: the guest may leave
        // before.
        else if (own.Session.FindOf<DragRaceMessenger>(strip.AreaQueueGuest.Value) is { Busy: false } guest)
            own.Organize(guest, stake: 0, strip);
        else if (own.IsTimeToAsk())
            strip.Send(To.Owner, new RequestAreaQueueRaceAbort(Me, strip.AreaQueueGuest.Value));
    }

    private static bool IsOpen(DragRaceSetup strip) => !strip.IsReserved() && strip.HasQueueCapacity();
}
