/*
 * Wraps the back end's user record with typed nickname and avatar properties, which cache the
 * first value read and write through to the underlying entries.
 */
using System.Text.Json.Nodes;

namespace Movaria.Sample;

/// <summary>A user as the sample's panels see him.</summary>
public sealed class UserData(Services.Requests.UserData data) : Services.Requests.UserData(data)
{
    private const int None = -1;

    private string? _nickname;
    private int _avatarId = None;

    /// <summary>Null without one.</summary>
    public string? Nickname
    {
        get => _nickname ??= TryGetValue("nickname", out var name) ? name?.ToString() : null;
        set => this["nickname"] = _nickname = value;
    }

    /// <summary>A place in <see cref="Profile.AvatarSettings"/>; -1 without one.</summary>
    public int AvatarId
    {
        get => _avatarId != None ? _avatarId : _avatarId = TryGetValue("avatarid", out var id) ? Read(id) : None;
        set => (_avatarId, this["avatarid"]) = (value, (long)value);
    }

    /// <summary>
    /// Tries long first because the setter stores a long. An entry that is null or no number gives
    /// 0, unlike a missing one, which gives -1; 4294967297 wraps to 1.
    /// </summary>
    private static int Read(JsonNode? id) =>
        id is not JsonValue value ? 0
        : value.TryGetValue(out long whole) ? unchecked((int)whole)
        : value.TryGetValue(out int number) ? number
        : 0;
}
