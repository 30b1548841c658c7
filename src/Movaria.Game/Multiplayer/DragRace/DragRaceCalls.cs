using Movaria.Session.Timing;
using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace;

// What racers tell each other. None of it names its sender: the session does.

internal readonly record struct InviteToRace(int Stake) : ICall<InviteToRace>
{
    public static ushort Number => 1;

    public static InviteToRace Read(ref WireReader reader) => new(reader.Int());

    public void Write(WireWriter writer) => writer.Int(Stake);
}

internal readonly record struct CancelInvite : IPlainCall<CancelInvite>
{
    public static ushort Number => 2;
}

internal readonly record struct AcceptRace(int Stake) : ICall<AcceptRace>
{
    public static ushort Number => 3;

    public static AcceptRace Read(ref WireReader reader) => new(reader.Int());

    public void Write(WireWriter writer) => writer.Int(Stake);
}

/// <summary>He doesn't want to race, or can't, or hasn't answered in time.</summary>
/// <param name="Stake">That of the refused challenge: another one may be on its way.</param>
internal readonly record struct DeclineRace(int Stake) : ICall<DeclineRace>
{
    public static ushort Number => 11;

    public static DeclineRace Read(ref WireReader reader) => new(reader.Int());

    public void Write(WireWriter writer) => writer.Int(Stake);
}

internal readonly record struct AbortPendingRace : IPlainCall<AbortPendingRace>
{
    public static ushort Number => 4;
}

/// <summary>The strip is ours: come to the start.</summary>
/// <param name="Stake">The two may have agreed on more than one race, and must put in the same.</param>
internal readonly record struct GetReady(ObjectId Setup, int Stake) : ICall<GetReady>
{
    public static ushort Number => 5;

    public static GetReady Read(ref WireReader reader) => new(new ObjectId(reader.UShort()), reader.Int());

    public void Write(WireWriter writer)
    {
        writer.UShort(Setup.Number);
        writer.Int(Stake);
    }
}

internal readonly record struct OnReady : IPlainCall<OnReady>
{
    public static ushort Number => 6;
}

/// <param name="Green">A moment of the room's clock, and so the same for both.</param>
internal readonly record struct StartRace(bool IsRematch, TickTimer Green) : ICall<StartRace>
{
    public static ushort Number => 7;

    public static StartRace Read(ref WireReader reader) => new(reader.Bool(), new TickTimer(Math.Max(1, reader.Long())));

    public void Write(WireWriter writer)
    {
        writer.Bool(IsRematch);
        writer.Long(Green.Target);
    }
}

/// <param name="Time">Seconds since green; 0 if the racer hasn't made it, or not yet.</param>
internal readonly record struct FinishedRace(float Time, int MaxSpeed, float ZeroToOneHundred) : ICall<FinishedRace>
{
    public static ushort Number => 8;

    public static FinishedRace Read(ref WireReader reader) => new(reader.Float(), reader.Int(0, 10_000), reader.Float());

    public void Write(WireWriter writer)
    {
        writer.Float(Time);
        writer.Int(MaxSpeed);
        writer.Float(ZeroToOneHundred);
    }
}

internal readonly record struct WantsRematch : IPlainCall<WantsRematch>
{
    public static ushort Number => 9;
}

/// <param name="IsTimeUp">He hasn't asked to leave: the result has stood for long enough.</param>
internal readonly record struct VotedExit(bool IsTimeUp) : ICall<VotedExit>
{
    public static ushort Number => 10;

    public static VotedExit Read(ref WireReader reader) => new(reader.Bool());

    public void Write(WireWriter writer) => writer.Bool(IsTimeUp);
}
