using System.Diagnostics;
using Movaria.Game.Online;
using Movaria.Session.Links;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The rooms of the local network, and of other games on this machine. No server is needed.</summary>
internal sealed class LanDoor(Dispatcher dispatcher, Log log) : RoomDoor, IDisposable
{
    /// <summary>
    /// How often to ask before concluding that there is no such room: packets get lost, and somebody may be opening one at
    /// this moment.
    /// </summary>
    private const int Questions = 3;

    /// <summary>How often to ask while others seem to be opening a room. One of them may never get it open.</summary>
    private const int MostQuestions = 16;

    private static readonly TimeSpan AnswerTime = TimeSpan.FromSeconds(0.25);

    private HostedRoom? _opened;

    /// <summary>Only games on this machine can come in or are asked. For plays and tests.</summary>
    public bool OnlyThisMachine { get; set; }

    public override bool HoldsRoom => _opened is not null;

    public override async Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel)
    {
        // A player who may open a room asks only once here, because he goes on asking while he opens his own.
        int questions = wanted.DisableClientSessionCreation ? Questions : 1;
        // Meanwhile the room in this game doesn't answer.
        var own = _opened;
        own?.Lot = 0;
        try
        {
            return WayTo(await dispatcher.InBackground(() => Search(wanted, questions, RoomHost.Settled, cancel)), cancel);
        }
        finally
        {
            own?.Lot = RoomHost.Settled;
        }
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
            // Set here, in the background, because the main thread may be busy: from this moment the others rely on the
            // room.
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
        // A private room without a name can't have been opened by anybody else.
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

    /// <param name="isOneOfMany">Whether the player would go into any other room that fits, too.</param>
    private HostedRoom Host(RoomOptions room, bool isOneOfMany)
    {
        try
        {
            // Not drawn from the game's seed, which may be the same in two games. A player who wants one certain room can't
            // go to any other, so his lot is always higher than those of players who can.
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
