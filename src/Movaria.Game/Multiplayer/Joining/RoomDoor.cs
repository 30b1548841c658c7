using Movaria.Session.Links;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

internal sealed record RoomWay(Link Link, string Room);

/// <summary>The ways into rooms: to those of others, and to one that is opened here.</summary>
internal abstract class RoomDoor
{
    /// <param name="name">Finds a private room, too.</param>
    /// <returns>Null if there is none that fits.</returns>
    public abstract Task<RoomWay?> Find(string name, Func<RoomInfo, bool> fits, CancellationToken cancel);

    public abstract RoomWay Open(RoomOptions room);

    /// <summary>Ends the room that was opened here, for everybody in it.</summary>
    public abstract void Close();
}
