using Movaria.Game.Online;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>Rooms without network and thread, for plays and tests: they run in the game's time, and the same each time.</summary>
internal sealed class ScriptedDoor(SessionModule sessions, Log log) : RoomDoor, IDisposable
{
    private RoomHost? _opened;

    /// <summary>Other games in this process, whose rooms can be found.</summary>
    public List<ScriptedDoor> Neighbours { get; } = [];

    /// <summary>Makes the connections to the room of this game; a test may bring a slow one.</summary>
    public Func<(Link Player, Link Room)> Wire { get; set; } = LocalLink.Pair;

    public override Task<RoomWay?> Find(string name, Func<RoomInfo, bool> fits, CancellationToken cancel)
    {
        foreach (var neighbour in Neighbours)
        {
            if (neighbour._opened?.List(name).FirstOrDefault(fits) is { } room)
                return Task.FromResult<RoomWay?>(neighbour.Enter(room.Name));
        }

        return Task.FromResult<RoomWay?>(null);
    }

    public override RoomWay Open(RoomOptions room)
    {
        Close();
        sessions.Rooms = _opened = new RoomHost(DeviceInfo.Version, line => log.Warning(line));
        _opened.Open(room);
        return Enter(room.Name);
    }

    public override void Close()
    {
        _opened?.Dispose();
        sessions.Rooms = _opened = null;
    }

    public void Dispose() => Close();

    private RoomWay Enter(string name)
    {
        var (player, room) = Wire();
        _opened!.Accept(room);
        return new RoomWay(player, name);
    }
}
