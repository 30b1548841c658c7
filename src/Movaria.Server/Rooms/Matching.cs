namespace Movaria.Server.Rooms;

/// <summary>Finds the room with a name, wherever it is, and asks it for a place.</summary>
public interface IRoomDirectory
{
    /// <summary>The room with the wish's name; opens it if need be.</summary>
    Task<RoomPlace> Enter(RoomWish wish, Guest guest);

    /// <summary>Any room that fits, else a new one: in one step, so that players who come together meet.</summary>
    Task<RoomPlace> Match(RoomWish wish, Guest guest);
}

/// <summary>The rooms of all who look for the same. One question waits for the other.</summary>
internal sealed class Matching
{
    private readonly List<string> _rooms = [];

    public IReadOnlyList<string> Rooms => _rooms;

    public async Task<RoomPlace> Join(RoomWish wish, Guest guest, Func<RoomWish, Guest, Task<RoomPlace>> enter)
    {
        // Without a password nobody can mean the same private room as another.
        bool canMeet = !wish.IsPrivate || wish.Password != "";
        foreach (string room in canMeet ? _rooms.ToArray() : [])
        {
            RoomPlace place = await enter(wish with { Name = room, MustExist = true }, guest);
            if (place.Answer == RoomAnswer.Entered)
                return place;
            if (place.Answer != RoomAnswer.Full)
                _rooms.Remove(room);
        }

        RoomPlace opened = await enter(wish with { Name = $"Room_{Guid.NewGuid()}", MustExist = false }, guest);
        if (canMeet && opened.Answer == RoomAnswer.Entered)
            _rooms.Add(opened.Room);
        return opened;
    }
}
