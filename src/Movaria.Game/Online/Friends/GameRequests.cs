/*
 * Adds this game's own fields, such as nickname, avatar and room, to the general requests and
 * answers of the services. Most classes only close a generic request over these data types, so
 * that its answers arrive with the fields in place. What is sent has a validator beside it, which
 * is named as a type argument of its request. PlayerData reads a user's fields by key, and
 * FriendData goes through it for the name.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Movaria.Game.Saving;
using Movaria.Services.Requests;

namespace Movaria.Game.Online.Friends;

/// <summary>A user as this game's players see him.</summary>
public sealed class PlayerData(UserData data) : UserData(data)
{
    /// <summary>
    /// Brackets are replaced only on reading: a stored "[Bo]" reads as "(Bo)" and stays "[Bo]"
    /// underneath. A missing or null name reads as empty.
    /// </summary>
    public string Nickname
    {
        get => TryGetValue("nickname", out var name) && name is not null ? AsShown($"{name}") : "";
        set => this["nickname"] = value;
    }

    /// <summary>-1 if he has none.</summary>
    public int AvatarId
    {
        // Only a missing key gives -1. A key that is there but holds null, or something that can't
        // be read as an int, gives 0.
        get =>
            !TryGetValue("avatarid", out var id) ? -1
            : id is JsonValue value && value.TryGetValue(out int number) ? number
            : 0;
        set => this["avatarid"] = value;
    }

    /// <summary>Without brackets: what others call themselves must not become a link or a colour in a text.</summary>
    public static string AsShown(string nickname) => nickname.Replace('[', '(').Replace(']', ')');
}

/// <summary>What friends see of a shared session. Its password never stands here: only an invitation carries it.</summary>
public sealed class PresenceData : MultiplayerData
{
    public string Roomname { get; set; } = "";

    /// <summary>
    /// Without a setter it stays empty, whatever an answer holds.
    /// </summary>
    public string Roompass => "";
}

/// <summary>
/// Shares PresenceData, and so the room's name, where DefaultMultiplayerModule shares the plain
/// MultiplayerData.
/// </summary>
public sealed class PlayerPresence(
    Accounts.ILoginModule loginModule,
    DeleteSentMultiplayerInvites.Request deleteSentMultiplayerInvites,
    InternetTime internetTime,
    MultiplayerSettings settings,
    Log log
) : MultiplayerModule<PresenceData>(loginModule, deleteSentMultiplayerInvites, internetTime, settings, log);

public sealed class FriendData : GetFriendsList.FriendData
{
    public PresenceData? MultiplayerData { get; set; }

    /// <summary>
    /// Worked out from UserData on each read, so it is kept out of the JSON.
    /// </summary>
    [JsonIgnore]
    public string Nickname => UserData is null ? "" : new PlayerData(UserData).Nickname;
}

public sealed class FriendsListData : GetFriendsList.ResponseData<FriendData>;

public sealed class FriendsListRequest : GetFriendsList.Request<FriendData, FriendsListData>;

public sealed class AcceptedFriendData : AcceptFriendRequest.ResponseData
{
    public PresenceData? MultiplayerData { get; set; }
}

public sealed class AcceptFriendRequestRequest : AcceptFriendRequest.Request<AcceptedFriendData>;

public sealed class InvitationData : GetMultiplayerInvites.MultiplayerInviteData
{
    public string? Roomname { get; set; }

    public string? Roompass { get; set; }

    public string? Region { get; set; }
}

public sealed class InvitationsData : GetMultiplayerInvites.ResponseData<InvitationData>;

public sealed class InvitationsRequest : GetMultiplayerInvites.Request<InvitationData, InvitationsData>;

public sealed record RoomInvitation : SenderTargetRequestData
{
    public string? Roomname { get; init; }

    public string? Roompass { get; init; }

    public string? Region { get; init; }
}

/// <summary>
/// Checks the room's name on top of the base's rules; password and region may be null. Overriding
/// RoomName changes only the name in the message, not the property that is checked.
/// </summary>
public class RoomInvitationValidator : SenderTargetRequestDataValidator<RoomInvitation>
{
    protected virtual string RoomName => "roomname";

    public override void Validate(RoomInvitation requestData)
    {
        base.Validate(requestData);
        if (string.IsNullOrEmpty(requestData.Roomname))
            ThrowException($"{RoomName} param is empty");
    }
}

public sealed class InviteToRoomRequest : SendMultiplayerInvite.Request<RoomInvitation, RoomInvitationValidator>;

public sealed class FriendInfoData : GetFriendInfo.ResponseData<PresenceData>;

public sealed class FriendInfoRequest : GetFriendInfo.Request<PresenceData, FriendInfoData>;

/// <summary>What a player changes of himself.</summary>
public sealed record PlayerInfo : ChangeUserInfo.RequestData
{
    /// <param name="avatarId">Null leaves it as it is.</param>
    public PlayerInfo(string userId, string nickname, int? avatarId = null)
    {
        (UserId, Data) = (userId, new() { ["nickname"] = nickname });
        // Null adds no key at all, while 0 is a value like any other and is sent.
        if (avatarId is { } id)
            Data["avatarid"] = id;
    }
}

public sealed class PlayerInfoValidator : UserChangeRequestDataValidator<PlayerInfo>
{
    public override void Validate(PlayerInfo requestData)
    {
        base.Validate(requestData);
        // Relies on the constructor of PlayerInfo, which puts the nickname into Data. The
        // interpolation turns a null into an empty text before Require gets it.
        Require($"{requestData.Data!["nickname"]}", "nickname");
    }
}

/// <summary>
/// FriendsModuleRefs.Rename calls this and keeps the nickname from the answer, not the one it sent.
/// </summary>
public sealed class ChangePlayerInfoRequest()
    : CallableFunctionRequest<PlayerInfo, ChangeUserInfo.ResponseData, PlayerInfoValidator>("login-changeUserInfo");
