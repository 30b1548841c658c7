using System.Net;
using Movaria.Game.Online;
using Movaria.Session.Links;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The rooms of the local network, and of other games on this machine. No server is needed.</summary>
internal sealed class LanDoor(Log log) : RoomDoor, IDisposable
{
    private const int Questions = 4;
    private const float AnswerSeconds = 0.25f;

    private HostedRoom? _opened;

    /// <summary>Nobody else can come in, or is asked: for tests.</summary>
    public bool OnlyThisMachine { get; init; }

    public override async Task<RoomWay?> Find(string name, Func<RoomInfo, bool> fits, CancellationToken cancel)
    {
        using var search = new LanSearch(DeviceInfo.Version);
        FoundRoom? found = null;
        for (int i = 0; i < Questions && found is null; i++)
        {
            if (!OnlyThisMachine)
                search.Ask(name: name);
            // A machine without a network has no broadcast, and may still run two games.
            search.Ask(IPAddress.Loopback, name);
            await Wait.Until(IsFound, AnswerSeconds, cancel);
        }

        return found is null ? null : new RoomWay(UdpPort.Connect(found.Address), found.Room.Name);

        bool IsFound()
        {
            search.Update();
            // The fuller one: people want to meet.
            found = search.Found.Where(room => fits(room.Room)).MaxBy(room => room.Room.Players);
            return found is not null;
        }
    }

    public override RoomWay Open(RoomOptions room)
    {
        Close();
        try
        {
            _opened = new HostedRoom(DeviceInfo.Version, room, onlyThisMachine: OnlyThisMachine, report: line => log.Warning(line));
        }
        catch (IOException noPort)
        {
            log.Info($"Nobody else can come into this session: {noPort.Message}");
            _opened = new HostedRoom(DeviceInfo.Version, room, isOpen: false, report: line => log.Warning(line));
        }

        return new RoomWay(_opened.Enter(), room.Name);
    }

    public override void Close()
    {
        _opened?.Dispose();
        _opened = null;
    }

    public void Dispose() => Close();
}
