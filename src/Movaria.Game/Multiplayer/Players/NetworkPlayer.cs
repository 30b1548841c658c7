using Movaria.Game.Online.Friends;
using Movaria.Session.Objects;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Players;

public enum MPPlayerState
{
    Car,
    Character,
}

/// <summary>What everybody in a session knows of a player.</summary>
internal sealed class NetworkPlayer : Replica
{
    private const int NameLength = 128;

    private readonly Field<int> _state;
    private readonly Field<string> _nickname;
    private string _trueName = "";
    private (string Sent, string Shown) _knownName = ("", "");

    public NetworkPlayer()
    {
        Car = Reference();
        _state = Number(0, (int)MPPlayerState.Character);
        _nickname = Text(NameLength);
        SocialUID = Text(NameLength);
        AlreadyAnnounced = Flag();
        On<EmojiCall>((_, call) => Emoji = (call.Index, Emoji.Turn + 1), From.Owner);
        On<AnimationCall>((_, call) => Animation = (call.Trigger, Animation.Turn + 1), From.Owner);
    }

    /// <summary>The car that he drives, or has got out of.</summary>
    public Field<ObjectId> Car { get; }

    public MPPlayerState State
    {
        get => (MPPlayerState)_state.Value;
        set => _state.Value = (int)value;
    }

    /// <summary>On a server that of his account, also after he has left. Else he names himself.</summary>
    public string Nickname
    {
        get
        {
            if (Session.Find(Owner) is { UserId: not "" } known)
                _trueName = known.Name;
            string name = _trueName != "" ? _trueName : _nickname.Value;
            // Nameplates ask for it in each frame.
            if (_knownName.Sent != name)
                _knownName = (name, PlayerData.AsShown(name));
            return _knownName.Shown;
        }
        set => _nickname.Value = value;
    }

    /// <summary>What he says of himself; <see cref="UserId"/> prefers what the server says.</summary>
    public Field<string> SocialUID { get; }

    /// <summary>He was there before: whoever comes later is not told of him.</summary>
    public Field<bool> AlreadyAnnounced { get; }

    /// <summary>The emoji that he has shown last. The turn rises with each.</summary>
    public (int Index, int Turn) Emoji { get; private set; }

    /// <summary>The emote that he has done last, on foot.</summary>
    public (string Trigger, int Turn) Animation { get; private set; }

    public string UserId => Session.Find(Owner) is { UserId: { Length: > 0 } known } ? known : SocialUID.Value;

    /// <summary>From 1 to the room's size, and nobody else's: for his colour on the maps.</summary>
    public int ColorCode => Session.Find(Owner)?.Seat ?? 1;

    /// <summary>Everybody sees it over his car, or over his head.</summary>
    public void RPC_DisplayEmoji(int index) => Send(To.All, new EmojiCall(index));

    public void RPC_DoAnimation(string trigger) => Send(To.All, new AnimationCall(trigger));

    private readonly record struct EmojiCall(int Index) : ICall<EmojiCall>
    {
        // 1 asks for his look.
        public static ushort Number => 2;

        public static EmojiCall Read(ref WireReader reader) => new(reader.Byte());

        public void Write(WireWriter writer) => writer.Byte((byte)Index);
    }

    private readonly record struct AnimationCall(string Trigger) : ICall<AnimationCall>
    {
        private const int LongestName = 64;

        public static ushort Number => 3;

        public static AnimationCall Read(ref WireReader reader) => new(reader.Text(LongestName));

        public void Write(WireWriter writer) => writer.Text(Trigger);
    }
}
