using System.Text.Json;
using System.Text.Json.Serialization;
using Movaria.Services;

namespace Movaria.Server.Rooms;

/// <summary>The kind of room that a player looks for. Players who look for the same are put into the same room.</summary>
[GenerateSerializer]
public sealed record RoomWish
{
    /// <summary>
    /// The name of the room to join. If there is no such room, players who wish for the same name meet in a new one, which
    /// gets a name of its own.
    /// </summary>
    [Id(0)]
    public string Name { get; init; } = "";

    /// <summary>Map, language and whatever else has to be the same.</summary>
    [Id(1)]
    public Dictionary<string, string> Properties { get; init; } = [];

    [Id(2)]
    public string GameVersion { get; init; } = "";

    [Id(3)]
    public bool IsPrivate { get; init; }

    [Id(4)]
    public string Password { get; init; } = "";

    /// <summary>The room has to be there already, for example because somebody has invited into it.</summary>
    [Id(5)]
    public bool MustExist { get; init; }

    [Id(6)]
    public int MaxPlayers { get; init; } = 8;

    /// <summary>What all players of a newly opened room share, such as the weather. Rooms are not searched for by it.</summary>
    [Id(7)]
    public string Conditions { get; init; } = "";

    /// <summary>The id of a friend who has to be in the room, which must be for the same as this wish. No player can ask for it himself.</summary>
    [Id(8), JsonIgnore]
    public string Friend { get; init; } = "";

    /// <summary>The ids of those whom he has asked to come after him. A friend's room must have places for them, too.</summary>
    [Id(9)]
    public string[] Invited { get; init; } = [];

    /// <summary>His game has lost the room, and comes again by itself.</summary>
    [Id(10)]
    public bool IsBack { get; init; }

    public void Check()
    {
        bool isGood =
            Name is { Length: <= 64 }
            && GameVersion is { Length: > 0 and <= 64 }
            && Password is { Length: <= 64 }
            && Conditions is { Length: <= 64 }
            && Properties is { Count: <= 16 }
            && Properties.All(property => property is { Key.Length: > 0 and <= 64, Value.Length: <= 64 })
            && MaxPlayers is >= 1 and <= 16
            && Invited?.All(friend => friend is not null) == true;
        if (!isGood)
            throw new CallFailed(CallError.InvalidArgument, "there can't be such a room");
    }

    /// <summary>Whether a room that was opened for the other wish does as well, whatever it is called.</summary>
    public bool IsLike(RoomWish other) => (this with { Name = "" }).ToText() == (other with { Name = "" }).ToText();

    /// <summary>All that has to be the same for players to meet. It is JSON so that different wishes never give the same text.</summary>
    public string ToText() =>
        JsonSerializer.Serialize(
            new
            {
                Name,
                Properties = new SortedDictionary<string, string>(Properties, StringComparer.Ordinal),
                GameVersion,
                MaxPlayers,
                IsPrivate,
                Password = IsPrivate ? Password : "",
            }
        );
}

public enum RoomAnswer
{
    Entered,
    NoSuchRoom,
    Full,
    WrongPassword,
    TooManyRooms,

    /// <summary>His game comes back by itself, but he plays on another machine by now.</summary>
    PlaysElsewhere,
}

/// <summary>Where a room is, and what lets a player in.</summary>
/// <param name="Key">Seals the packets between him and the room.</param>
[GenerateSerializer]
public sealed record RoomPlace(
    [property: Id(0)] RoomAnswer Answer,
    [property: Id(1)] string Room = "",
    [property: Id(2)] string Host = "",
    [property: Id(3)] int Port = 0,
    [property: Id(4)] string Ticket = "",
    [property: Id(5)] string Key = ""
);

/// <param name="Network">The address he calls from.</param>
/// <param name="Session">The hash of his token: his place ends with it.</param>
[GenerateSerializer]
public sealed record Guest(
    [property: Id(0)] string User,
    [property: Id(1)] string Nickname,
    [property: Id(2)] string Network = "",
    [property: Id(3)] string Session = ""
);
