using Movaria.Game.Multiplayer.DragRace.Strip;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

/// <summary>
/// Waiting at a strip for somebody to race with, or driving alone. Others may take the strip with a challenge, and the place
/// is lost; it is asked for again until the player goes away or races.
/// </summary>
internal sealed class StripQueue(DragRaceMessenger own)
{
    /// <summary>Where this player wants to wait or does.</summary>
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

    /// <summary>For each step of the physics.</summary>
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
        // The two race each other, for nothing but the honour. He keeps his place until the strip is theirs: the guest may leave before.
        else if (own.Session.FindOf<DragRaceMessenger>(strip.AreaQueueGuest.Value) is { Busy: false } guest)
            own.Organize(guest, stake: 0, strip);
        else if (own.IsTimeToAsk())
            strip.Send(To.Owner, new RequestAreaQueueRaceAbort(Me, strip.AreaQueueGuest.Value));
    }

    private static bool IsOpen(DragRaceSetup strip) => !strip.IsReserved() && strip.HasQueueCapacity();
}
