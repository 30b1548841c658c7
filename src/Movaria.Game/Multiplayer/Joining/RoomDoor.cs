using Movaria.Session.Links;

namespace Movaria.Game.Multiplayer.Joining;

/// <param name="Ticket">Tells a server's room who comes.</param>
internal sealed record RoomWay(Link Link, string Room, string Ticket = "");

/// <summary>The ways into rooms: to those of others, and to one that is opened for the player.</summary>
internal abstract class RoomDoor
{
    /// <summary>The present room is in this game, and ends with it.</summary>
    public virtual bool HoldsRoom => false;

    /// <summary>Looks for a room of others: one in this game is never found.</summary>
    /// <returns>Null if there is no room that fits.</returns>
    public abstract Task<RoomWay?> Find(SessionConfiguration wanted, CancellationToken cancel);

    /// <summary>If others open the same room at the same moment, all get into one of them.</summary>
    public abstract Task<RoomWay> Open(SessionConfiguration wanted, CancellationToken cancel);

    /// <summary>Ends the room that was opened in this game, for everybody in it.</summary>
    public virtual void Close() { }
}
