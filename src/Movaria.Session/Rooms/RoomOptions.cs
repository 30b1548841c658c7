using Movaria.Session.Wire;

namespace Movaria.Session.Rooms;

public sealed record RoomOptions
{
    public required string Name { get; init; }

    /// <summary>Shown in lists and matched when players look for a room: map, mode, language. Never put secrets here.</summary>
    public IReadOnlyDictionary<string, string> Properties { get; init; } = new Dictionary<string, string>();

    /// <summary>What its first player has chosen for all, such as the weather. Nobody is matched by it, and all learn it on coming in.</summary>
    public string Conditions { get; init; } = "";

    public int MaxPlayers { get; init; } = 8;

    /// <summary>The game version of the players in the room; by default that of the host. A server has rooms for each version.</summary>
    public string? GameVersion { get; init; }

    /// <summary>Not in lists: one has to know the name. <see cref="RoomLock.NameFor"/> makes one that friends share.</summary>
    public bool IsPrivate { get; init; }

    public RoomLock? Lock { get; init; }

    /// <summary>Says who has shown this ticket, or null to keep him out. Without it players name themselves.</summary>
    public Func<string, Identity?>? CheckTicket { get; init; }

    /// <summary>Whether all players could read it. Ask before using what a player typed.</summary>
    public bool IsValid =>
        Name.Length is > 0 and <= Limits.RoomNameLength
        && Conditions.Length <= Limits.PropertyLength
        && Properties.Count <= Limits.Properties
        && Properties.All(property => property.Key.Length <= Limits.PropertyLength && property.Value.Length <= Limits.PropertyLength);
}

/// <param name="UserId">Empty if nobody vouches for it.</param>
/// <param name="Session">The session by which the server knows him. Other players aren't told.</param>
public sealed record Identity(string Name, string UserId = "", string Session = "")
{
    internal bool Is(string userOrSession) => userOrSession == UserId || userOrSession == Session;
}

/// <summary>What everyone may know about a room.</summary>
public sealed record RoomInfo(string Name, IReadOnlyDictionary<string, string> Properties, int Players, int MaxPlayers, bool HasPassword);

public enum JoinFailure : byte
{
    /// <summary>The room can't be reached or doesn't answer.</summary>
    NoAnswer,
    OtherVersion,
    NoSuchRoom,
    RoomFull,
    WrongPassword,
    NotAdmitted,
}

public enum Departure : byte
{
    Left,
    ConnectionLost,
    Dropped,
}
