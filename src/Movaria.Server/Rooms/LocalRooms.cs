namespace Movaria.Server.Rooms;

/// <summary>Finds the room with the wish's name, wherever it is, and asks it for a place. It is opened if need be.</summary>
public interface IRoomDirectory
{
    Task<RoomPlace> Enter(RoomWish wish, Guest guest);
}

/// <summary>All rooms are on this node.</summary>
internal sealed class LocalRooms(ServerRooms rooms) : IRoomDirectory
{
    public Task<RoomPlace> Enter(RoomWish wish, Guest guest) => Task.FromResult(rooms.Enter(wish, guest));
}
