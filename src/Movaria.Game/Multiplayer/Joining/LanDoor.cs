using System.Diagnostics;
using System.Net;
using Movaria.Game.Online;
using Movaria.Session;
using Movaria.Session.Links;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The rooms of the local network, and of other games on this machine. No server is needed.</summary>
internal sealed class LanDoor(Dispatcher dispatcher, Clock clock, Log log) : RoomDoor, IDisposable
{
    private const int Questions = 4;
    private const float AnswerSeconds = 0.25f;

    private HostedRoom? _opened;

    /// <summary>Nobody else can come in, or is asked: for plays and tests.</summary>
    public bool OnlyThisMachine { get; set; }

    public override bool HoldsRoom => _opened is not null;

    public override async Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel)
    {
        // Nobody else can mean it.
        if (wanted is { SessionName: "", Private: true })
            return null;
        using var search = new LanSearch(DeviceInfo.Version);
        FoundRoom? found = null;
        for (int i = 0; i < Questions && found is null; i++)
        {
            if (!OnlyThisMachine)
                search.Ask(name: wanted.SessionName);
            // A machine without a network has no broadcast, and may still run two games.
            search.Ask(IPAddress.Loopback, wanted.SessionName);
            await Wait.Until(IsFound, AnswerSeconds, cancel);
        }

        return found is null ? null : new RoomWay(UdpPort.Connect(found.Address), found.Room.Name);

        bool IsFound()
        {
            search.Update();
            // The fuller one: people want to meet.
            found = search.Found.Where(room => wanted.IsMetBy(room.Room)).MaxBy(room => room.Room.Players);
            return found is not null;
        }
    }

    public override async Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel)
    {
        var room = await dispatcher.InBackground(wanted.Named().Describe);
        Close();
        try
        {
            _opened = new HostedRoom(DeviceInfo.Version, room, onlyThisMachine: OnlyThisMachine, report: Report);
        }
        catch (IOException noPort)
        {
            log.Info($"Nobody else can come into this session: {noPort.Message}");
            _opened = new HostedRoom(DeviceInfo.Version, room, isOpen: false, report: Report);
        }

        return new RoomWay(_opened.Enter(), room.Name);
    }

    public override async Task<RoomWay?> Reunite(NetSession ended, SessionOptions options, CancellationToken cancel)
    {
        // Who held the room himself has lost it by a fault of his own game.
        if (_opened is not null)
            return null;
        using var reunion = new Reunion(ended, options, clock.RealNow, OnlyThisMachine);
        Link? way = null;
        await Wait.Until(() => (way = reunion.Update(clock.RealNow)) is not null || reunion.HasFailed, Reunion.LongestSeconds, cancel);
        _opened = reunion.Opened;
        return way is null ? null : new RoomWay(way, ended.RoomName);
    }

    public override void Close()
    {
        _opened?.Dispose();
        _opened = null;
    }

    public void Dispose() => Close();

    // Players who are put out, and what they have sent, are no fault of this game.
    private void Report(TraceLevel level, string line)
    {
        if (level == TraceLevel.Error)
            log.Error(line);
        else
            log.Info(line);
    }
}
