using System.Diagnostics;
using Movaria.Game.Online;
using Movaria.Session.Links;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The rooms of the local network, and of other games on this machine. No server is needed.</summary>
internal sealed class LanDoor(Dispatcher dispatcher, Log log) : RoomDoor, IDisposable
{
    /// <summary>Before nobody seems to have such a room: packets get lost, and somebody may be opening one just now.</summary>
    private const int Questions = 3;

    /// <summary>Nobody waits longer for somebody who never gets his room open.</summary>
    private const int MostQuestions = 16;

    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(0.25);

    private HostedRoom? _opened;

    /// <summary>Nobody else can come in, or is asked: for plays and tests.</summary>
    public bool OnlyThisMachine { get; set; }

    public override bool HoldsRoom => _opened is not null;

    public override async Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel)
    {
        // Who may open a room goes on asking while he does.
        int questions = wanted.DisableClientSessionCreation ? Questions : 1;
        return WayTo(await dispatcher.InBackground(() => Search(wanted, questions, RoomHost.Settled, cancel)), cancel);
    }

    public override async Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel)
    {
        var room = await dispatcher.InBackground(wanted.Named().Describe);
        cancel.ThrowIfCancellationRequested();
        Close();
        var opened = _opened = Host(room, isOneOfMany: wanted.SessionName == "");
        var others = await dispatcher.InBackground(() =>
        {
            var found = Search(wanted, Questions, opened.Lot + 1, cancel);
            // At once, also if this game is busy: from now on the others rely on it.
            if (found is null)
                opened.Lot = RoomHost.Settled;
            return found;
        });
        if (WayTo(others, cancel) is not { } way)
            return new RoomWay(opened.Enter(), room.Name);
        Close();
        return way;
    }

    public override void Close()
    {
        _opened?.Dispose();
        _opened = null;
    }

    public void Dispose() => Close();

    private static RoomWay? WayTo(FoundRoom? found, CancellationToken cancel)
    {
        cancel.ThrowIfCancellationRequested();
        return found is null ? null : new RoomWay(UdpPort.Connect(found.Address), found.Room.Name);
    }

    /// <summary>Also waits for a room that is just being opened, until its host is in.</summary>
    private FoundRoom? Search(SessionConfiguration wanted, int questions, uint leastLot, CancellationToken cancel)
    {
        // Nobody else can mean it.
        if (wanted is { SessionName: "", Private: true })
            return null;
        using var search = new LanSearch(DeviceInfo.Version, OnlyThisMachine);
        for (int asked = 0, unanswered = 0; unanswered < questions && asked < MostQuestions; asked++)
        {
            search.Ask(wanted.SessionName, leastLot);
            unanswered++;
            for (var waiting = Stopwatch.StartNew(); waiting.Elapsed < AnswerTime; cancel.WaitHandle.WaitOne(5))
            {
                cancel.ThrowIfCancellationRequested();
                search.Update();
                // The fuller one: people want to meet.
                var found = search.Found.Where(room => wanted.IsMetBy(room.Room)).MaxBy(room => room.Room.Players);
                if (found is { Room.Players: > 0 })
                    return found;
                if (found is not null)
                    unanswered = 0;
            }
        }

        return null;
    }

    /// <param name="isOneOfMany">Any other that fits would do.</param>
    private HostedRoom Host(RoomOptions room, bool isOneOfMany)
    {
        try
        {
            // Not from the game's seed: two games may have the same. Who wants one certain room can't go to any other, so his
            // lot is always the higher one.
            uint lot = (uint)Random.Shared.Next(1, int.MaxValue) + (isOneOfMany ? 0 : (uint)int.MaxValue);
            return new HostedRoom(DeviceInfo.Version, room, lot, onlyThisMachine: OnlyThisMachine, report: Report);
        }
        catch (IOException noPort)
        {
            log.Info($"Nobody else can come into this session: {noPort.Message}");
            return new HostedRoom(DeviceInfo.Version, room, lot: 0, isOpen: false, report: Report);
        }
    }

    // Players who are put out, and what they have sent, are no fault of this game.
    private void Report(TraceLevel level, string line)
    {
        if (level == TraceLevel.Error)
            log.Error(line);
        else
            log.Info(line);
    }
}
