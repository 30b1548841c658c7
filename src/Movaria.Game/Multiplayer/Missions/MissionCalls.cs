using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.Missions;

/// <summary>An invitation into a lobby.</summary>
/// <param name="TimeOut">Seconds in which it can be answered.</param>
internal readonly record struct JoinLobbyInfo(PlayerId Sender, PlayerId Receiver, Guid LobbyId, int Stake, int TimeOut)
{
    public override string ToString() => $"Sender: {Sender}  Receiver: {Receiver}  Guid: {LobbyId}  Stake: {Stake}  Timeout : {TimeOut}";
}

/// <summary>The sender and the receiver of an invitation are those of the message: nobody invites in another's name.</summary>
internal readonly record struct InvitePlayerCall(Guid Request, Guid LobbyId, int Stake, int TimeOut) : ICall<InvitePlayerCall>
{
    private const int HighestStake = 100_000_000;

    public static ushort Number => 20;

    public static InvitePlayerCall Read(ref WireReader reader) =>
        new(new Guid(reader.Take(16)), new Guid(reader.Take(16)), reader.Int(0, HighestStake), reader.Int(0, 60));

    public void Write(WireWriter writer)
    {
        writer.Raw(Request.ToByteArray());
        writer.Raw(LobbyId.ToByteArray());
        writer.Int(Stake);
        writer.Int(TimeOut);
    }
}

internal readonly record struct ResolveInvitationCall(Guid Request, bool Accepted) : ICall<ResolveInvitationCall>
{
    public static ushort Number => 21;

    public static ResolveInvitationCall Read(ref WireReader reader) => new(new Guid(reader.Take(16)), reader.Bool());

    public void Write(WireWriter writer)
    {
        writer.Raw(Request.ToByteArray());
        writer.Bool(Accepted);
    }
}

internal enum LobbyEventType
{
    Joined,
    Left,
    Disconnected,

    /// <summary>He was there before the one who is told.</summary>
    IsThere,
}

internal readonly record struct LobbyEventCall(Guid LobbyId, LobbyEventType Type, PlayerId Player) : ICall<LobbyEventCall>
{
    public static ushort Number => 22;

    public static LobbyEventCall Read(ref WireReader reader) =>
        new(new Guid(reader.Take(16)), (LobbyEventType)reader.Int(0, (int)LobbyEventType.IsThere), new PlayerId(reader.Byte()));

    public void Write(WireWriter writer)
    {
        writer.Raw(LobbyId.ToByteArray());
        writer.Int((int)Type);
        writer.Byte(Player.Number);
    }
}

internal readonly record struct StartDragRaceCall(int Stake, Guid DragRoomId, int TrackIndex) : ICall<StartDragRaceCall>
{
    public static ushort Number => 23;

    public static StartDragRaceCall Read(ref WireReader reader) => new(reader.Int(), new Guid(reader.Take(16)), reader.Int(0, 1));

    public void Write(WireWriter writer)
    {
        writer.Int(Stake);
        writer.Raw(DragRoomId.ToByteArray());
        writer.Int(TrackIndex);
    }
}
