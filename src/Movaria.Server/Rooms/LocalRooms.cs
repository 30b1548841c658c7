namespace Movaria.Server.Rooms;

/// <summary>All rooms are on this node.</summary>
internal sealed class LocalRooms(ServerRooms rooms) : IRoomDirectory
{
    private readonly Dictionary<string, Matching> _matching = [];
    private readonly Lock _lock = new();

    public Task<RoomPlace> Enter(RoomWish wish, Guest guest) => Task.FromResult(rooms.Enter(wish, guest));

    public Task<RoomPlace> Match(RoomWish wish, Guest guest)
    {
        string same = wish.ToText();
        lock (_lock)
        {
            if (!_matching.TryGetValue(same, out Matching? matching))
            {
                foreach ((string old, _) in _matching.Where(known => !known.Value.Rooms.Any(rooms.Has)).ToArray())
                    _matching.Remove(old);
                _matching[same] = matching = new Matching();
            }

            // Nothing in it waits: every answer is there at once.
            return matching.Join(wish, guest, Enter);
        }
    }
}
