using System.Globalization;
using Movaria.Game.States;
using Movaria.Session;
using Movaria.Session.Rooms;

namespace Movaria.Game.Multiplayer.Joining;

/// <summary>The room that a player wants. Without a name any will do that has the same properties.</summary>
public sealed record SessionConfiguration
{
    public const string LANGUAGE_KEY = "l",
        SCENE_KEY = "s",
        PRIVATE_KEY = "p";

    public string SessionName { get; init; } = "";

    /// <summary>The place of its map in <see cref="SceneNames.SCENES"/>.</summary>
    public int SceneIndex { get; init; }

    /// <summary>And weather, of a room that is opened for this. In one that is there, its own counts.</summary>
    public DayTime DayTime { get; init; } = DayTime.Day;

    public IReadOnlyDictionary<string, string> AdditionalProperties { get; init; } = new Dictionary<string, string>();

    /// <summary>The room must be there already.</summary>
    public bool DisableClientSessionCreation { get; init; }

    public int LanguageCode { get; init; }

    /// <summary>Friends meet in one by the same password. Without a password nobody else comes in.</summary>
    public bool Private { get; init; }

    /// <summary>Never among the properties, which everybody can read.</summary>
    public string Password { get; init; } = "";

    /// <summary>The ids of friends who are asked to come after the player.</summary>
    public string[] Invited { get; init; } = [];

    /// <summary>The player has lost this room a moment ago. A server doesn't let him in again if he plays on another machine by now.</summary>
    public bool IsBack { get; init; }

    /// <summary>The name of a room that fits, but has refused the player. The search leaves it out.</summary>
    public string Besides { get; init; } = "";

    /// <summary>One that no other room has.</summary>
    public static string NewName()
    {
        var id = new byte[16];
        Chance.Of("room name").NextBytes(id);
        return $"Room_{new Guid(id)}";
    }

    /// <summary>
    /// The same room once more. If it has to be opened anew, all who were in it ask for the same: also who came by an invitation, which
    /// names neither map nor language.
    /// </summary>
    internal SessionConfiguration Again(NetSession room) =>
        this with
        {
            SessionName = room.RoomName,
            SceneIndex = NumberIn(room, SCENE_KEY),
            LanguageCode = NumberIn(room, LANGUAGE_KEY),
            Private = room.IsPrivate,
            DisableClientSessionCreation = false,
            IsBack = true,
        };

    public Dictionary<string, string> GetProperties()
    {
        var properties = new Dictionary<string, string>
        {
            [LANGUAGE_KEY] = LanguageCode.ToString(CultureInfo.InvariantCulture),
            [SCENE_KEY] = SceneIndex.ToString(CultureInfo.InvariantCulture),
            [PRIVATE_KEY] = Private ? "1" : "0",
        };
        foreach (var (key, value) in AdditionalProperties)
            properties.Add(key, value);
        return properties;
    }

    /// <summary>With a name of its own, if it has none: a room needs one.</summary>
    public SessionConfiguration Named() => SessionName == "" ? this with { SessionName = NewName() } : this;

    /// <summary>As the room that is opened if there is none. Hashes the password, which takes a while: for any thread.</summary>
    public RoomOptions Describe() =>
        new()
        {
            Name = SessionName,
            Properties = GetProperties(),
            Conditions = $"{DayTime}",
            IsPrivate = Private,
            Lock = Password == "" ? null : RoomLock.For(Password),
        };

    /// <summary>Whether a player who is looking for this would like to be there.</summary>
    internal bool IsMetBy(RoomInfo room) =>
        SessionName != ""
            ? room.Name == SessionName
            : !Private
                && !room.HasPassword
                && room.Name != Besides
                && room.Players < room.MaxPlayers
                && GetProperties().All(property => room.Properties.GetValueOrDefault(property.Key) == property.Value);

    private static int NumberIn(NetSession room, string key) =>
        int.TryParse(room.RoomProperties.GetValueOrDefault(key), NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
