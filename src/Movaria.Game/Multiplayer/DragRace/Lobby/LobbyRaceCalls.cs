using Movaria.Session.Wire;

namespace Movaria.Game.Multiplayer.DragRace.Lobby;

// What the racers report. Each of it counts for its sender.

/// <param name="Stake">Both must be there for the same one.</param>
internal readonly record struct SetPlayerReady(string CarId, int Stake) : ICall<SetPlayerReady>
{
    public const int LongestId = 128;

    public static ushort Number => 1;

    public static SetPlayerReady Read(ref WireReader reader) => new(reader.Text(LongestId), reader.Int());

    public void Write(WireWriter writer)
    {
        writer.Text(CarId);
        writer.Int(Stake);
    }
}

/// <summary>How it goes for a racer, once a second and at the finish.</summary>
/// <param name="Time">Seconds since green; 0 as long as he is on his way.</param>
internal readonly record struct PlayerFinished(float Time, int MaxSpeed, float ZeroToOneHundred) : ICall<PlayerFinished>
{
    public static ushort Number => 2;

    public static PlayerFinished Read(ref WireReader reader) => new(reader.Float(), reader.Int(0, 10_000), reader.Float());

    public void Write(WireWriter writer)
    {
        writer.Float(Time);
        writer.Int(MaxSpeed);
        writer.Float(ZeroToOneHundred);
    }
}

internal readonly record struct RaceAgain : IPlainCall<RaceAgain>
{
    public static ushort Number => 3;
}

/// <param name="IsPaid">False if the racer doesn't have the money any more.</param>
internal readonly record struct TellStake(bool IsPaid) : ICall<TellStake>
{
    public static ushort Number => 4;

    public static TellStake Read(ref WireReader reader) => new(reader.Bool());

    public void Write(WireWriter writer) => writer.Bool(IsPaid);
}
