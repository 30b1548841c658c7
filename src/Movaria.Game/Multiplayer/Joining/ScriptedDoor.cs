using Movaria.Game.Online;
using Movaria.Session.Links;
using Movaria.Session.Rooms;
using Movaria.Session.Scenes;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>Rooms without network and thread, for plays and tests: they run in the game's time, and the same each time.</summary>
internal sealed class ScriptedDoor(SessionModule sessions, Dispatcher dispatcher, Log log) : RoomDoor, IDisposable
{
    private RoomHost? _opened;

    /// <summary>Other games in this process, whose rooms can be found.</summary>
    public List<ScriptedDoor> Neighbours { get; } = [];

    /// <summary>Makes the connections to the room of this game; a test may bring a slow one.</summary>
    public Func<(Link Player, Link Room)> Wire { get; set; } = LocalLink.Pair;

    public override bool HoldsRoom => _opened is not null;

    public override Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel) => Task.FromResult(FindNow(wanted));

    public override async Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel)
    {
        var room = await dispatcher.InBackground(wanted.Named().Describe);
        cancel.ThrowIfCancellationRequested();
        // Another game may have been quicker.
        if (FindNow(wanted) is { } way)
            return way;
        Close();
        sessions.Rooms = _opened = new RoomHost(DeviceInfo.Version, (_, line) => log.Warning(line));
        _opened.Open(room);
        return Enter(room.Name);
    }

    public override void Close()
    {
        _opened?.Dispose();
        sessions.Rooms = _opened = null;
    }

    /// <summary>Ends the room as a fault of the network would: its players are out, this game's own, too.</summary>
    public void Break() => _opened!.Dispose();

    public void Dispose() => Close();

    /// <summary>A way into the room of this game, also for players without a game of their own.</summary>
    public RoomWay Enter(string name)
    {
        var (player, room) = Wire();
        _opened!.Accept(room);
        return new RoomWay(player, name);
    }

    private RoomWay? FindNow(SessionConfiguration wanted)
    {
        foreach (var neighbour in Neighbours)
        {
            if (neighbour._opened?.List(wanted.SessionName).FirstOrDefault(wanted.IsMetBy) is { } room)
                return neighbour.Enter(room.Name);
        }

        return null;
    }
}
